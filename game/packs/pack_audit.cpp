#include "game/packs/pack_audit.hpp"

#include "engine/files/digest.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/content/check_reading.hpp"
#include "game/content/creatures.hpp"
#include "game/content/hordes.hpp"
#include "game/content/regional_legends.hpp"
#include "game/packs/pack_bundle.hpp"
#include "game/packs/pack_changes.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <set>

namespace qf {

namespace {

// The record files that a pack may contain, and how the game would read them.
template <class Table>
std::string read_again(const std::string& text) {
    return to_json(from_json<Table>(text));
}
using ReadAgain = std::string (*)(const std::string&);
const std::map<std::string, ReadAgain, std::less<>> record_files{
    {"creatures.json", read_again<CreatureTable>},
    {"hordes.json", read_again<HordeTable>},
    {"regional_legends.json", read_again<RegionalLegendTable>},
};

// The text of all the game's own records.
const std::string& game_records() {
    static const std::string all = [] {
        std::string text;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(files::content("data")))
            if (entry.path().extension() == ".json") text += files::read(entry.path()).value_or("");
        return text;
    }();
    return all;
}

bool game_knows(const std::string& id) {
    constexpr std::string_view item = "core.item.";  // the game's own records use an item's short id
    return game_records().find('"' + id + '"') != std::string::npos ||
           (id.starts_with(item) &&
            game_records().find('"' + id.substr(item.size()) + '"') != std::string::npos);
}

class Auditor {
public:
    explicit Auditor(const ContentPack& pack) : pack_(pack), own_(pack.name() + ".") {}

    PackAudit audit() {
        result_.pack = pack_.name();
        if (const auto plan = pack_.plan()) {
            check_plan(*plan);
            check_records();
            check_art(*plan);
        } else {
            say("bad", "pack.json", "can't be read");
        }
        check_bundle();
        check_approval();
        result_.failures = static_cast<int>(count("bad"));
        result_.open_items = static_cast<int>(count("warn"));
        result_.ready = result_.failures == 0 && result_.open_items == 0;
        return result_;
    }

private:
    void say(std::string_view level, std::string_view who, std::string_view message) {
        result_.findings.push_back({std::string(level), std::string(who), std::string(message)});
    }
    long count(std::string_view level) const {
        return std::ranges::count(result_.findings, level, &PackFinding::level);
    }

    void check_plan(const PackPlan& plan) {
        if (plan.title.empty()) say("bad", "pack.json", "has no title");
        if (plan.season.empty()) say("warn", "pack.json", "has no season");
        const ContentPack from(pack_.repository(), plan.from);
        if (!from.exists()) return;
        if (const auto inherited = from.plan(); inherited && inherited->season == plan.season)
            say("warn", "pack.json", "the season is still that of " + plan.from);
        for (const std::string& file : pack_.files())
            if (file != "pack.json" && pack_.read(file) == drafted(from, file, pack_.name()))
                say("warn", file, "is still that of " + plan.from);
    }

    // --- records ---

    void check_records() {
        for (const std::string& file : pack_.files()) {
            if (!file.ends_with(".json") || file == "pack.json") continue;
            const std::string text = pack_.read(file).value_or("");
            const JsonDocument authored = JsonDocument::parse(text);
            const auto kind = record_files.find(file);
            if (!authored.root()) {
                say("bad", file, "can't be read: " + authored.error());
            } else if (kind == record_files.end()) {
                say("bad", file, "contains no records that the game reads");
            } else {
                const auto before = count("bad");
                report_unread(
                    [&](std::string_view who, std::string_view key, std::string_view fault) {
                        say("bad", who, fmt::format("{} {}", key, fault));
                    },
                    file, "", authored.root(), JsonDocument::parse(kind->second(text)).root());
                read(file, "", authored.root());
                if (count("bad") == before) say("ok", file, "is read completely");
            }
        }
        for (const auto& [id, file] : named_)
            if (!ids_.contains(id) && (id.starts_with(own_) || !game_knows(id)))
                say("bad", file, id + " doesn't exist");
    }

    void read(const std::string& file, std::string_view key, const JsonValue& value) {
        if (const auto text = value.text()) note(file, key, std::string(*text));
        if (value.kind() == JsonValue::Kind::list)
            for (auto [_, entry] : value) read(file, "", entry);
        if (value.kind() != JsonValue::Kind::object) return;
        for (auto [name, part] : value) read(file, name, part);
        const auto english = value["name"].text();
        if (english && value["name_pt"].text().value_or("").empty())
            say("bad", file, std::string(*english) + " has no name in Portuguese");
    }

    void note(const std::string& file, std::string_view key, const std::string& text) {
        if (key == "archetype" && !is_archetype(text)) say("bad", file, "no creature fights as " + text);
        if (key == "id") {
            if (!text.starts_with(own_)) say("bad", file, text + " doesn't begin with " + own_);
            if (!ids_.insert(text).second) say("bad", file, text + " is listed twice");
        } else if (text.find(' ') == text.npos &&
                   (text.starts_with(own_) || text.starts_with("core.") || text.starts_with("gen."))) {
            named_.emplace(text, file);
        }
    }

    // --- pictures ---

    void check_art(const PackPlan& plan) {
        std::set<std::string> names;
        for (const PackArt& art : plan.art) {
            std::vector<PackFinding> findings = look_at(pack_, art);
            if (!names.insert(short_id(art.id)).second)
                findings.push_back({"bad", art.id, "shares its last name with another picture"});
            if (!ids_.contains(art.id)) findings.push_back({"bad", art.id, "shows no record of this pack"});
            std::string worst = "ok";
            for (const PackFinding& finding : findings)
                if (finding.level == "bad" || worst == "ok") worst = finding.level;
            if (findings.empty())
                findings.push_back({"ok", art.id, "matches its source, and has all its clips"});
            result_.art.push_back({art.id, worst, art.source, art.required_clips});
            result_.findings.insert(result_.findings.end(), findings.begin(), findings.end());
        }
    }

    // --- bundle and approval ---

    void check_bundle() {
        if (!bundle_.exists()) return say("warn", "bundle", "was not built since the last change");
        result_.bundle = bundle_.place();
        result_.review_page = (bundle_.folder() / "index.html").string();
        result_.blockers = bundle_.blockers();
        if (bundle_.is_whole()) return say("ok", "bundle", "is unchanged");
        say("bad", "bundle", "was changed since it was built");
    }

    void check_approval() {
        result_.approval = pack_.approval();
        if (!result_.approval) return say("warn", "approval", "is missing");
        if (result_.approval->digest != bundle_.digest())
            return say("warn", "approval", "was given to an earlier state of the pack");
        if (result_.approval->decision == approved) return say("ok", "approval", "holds for this bundle");
        say("bad", "approval", result_.approval->who + " rejected it");
    }

    const ContentPack& pack_;
    const std::string own_;  // the prefix of its ids
    const PackBundle bundle_{pack_};
    PackAudit result_;
    std::set<std::string> ids_;
    std::map<std::string, std::string> named_;  // id to file
};

}

std::vector<PackFinding> look_at(const ContentPack& pack, const PackArt& art) {
    constexpr int largest = 4096;
    std::vector<PackFinding> all;
    auto say = [&](std::string_view level, const std::string& message) {
        all.push_back({std::string(level), art.id, message});
    };
    if (!is_plain_name(short_id(art.id))) say("bad", "its id can't name a folder");
    const auto picture = pack.read(art.picture);
    const auto size = size_of_png(picture.value_or(""));
    if (!size) {
        say("bad", fmt::format("{} is not a PNG picture in the pack's folder", art.picture));
        return all;
    }
    if (size->x > largest || size->y > largest) say("bad", fmt::format("{} is too large", art.picture));
    if (art.source.empty()) say("warn", "doesn't say how it was made");
    if (art.sha256.empty())
        say("warn", "has no sha256 yet; that of its picture is " + sha256(*picture));
    else if (art.sha256 != sha256(*picture))
        say("bad", fmt::format("{} doesn't match the picture made by its source", art.picture));
    for (const std::string& clip : art.required_clips)
        if (std::ranges::find(art.clips, clip, &PackClip::name) == art.clips.end())
            say("bad", "lacks the clip " + clip);
    for (const PackClip& clip : art.clips) {
        const std::vector<int>& first = clip.first;
        const bool fits = first.size() == 4 && std::ranges::min(first) >= 0 && first[2] > 0 && first[3] > 0 &&
                          first[0] + std::int64_t{clip.frames} * first[2] <= size->x &&
                          std::int64_t{first[1]} + first[3] <= size->y;
        if (!fits) say("bad", fmt::format("the clip {} exceeds its sheet", clip.name));
    }
    return all;
}

PackAudit audit(const ContentPack& pack) { return Auditor(pack).audit(); }

PackListing list_packs(const files::Path& repository) {
    PackListing listing;
    for (const ContentPack& pack : ContentPack::all(repository)) {
        const PackBundle bundle(pack);
        const auto approval = pack.approval();
        const bool is_decided = approval && approval->digest == bundle.digest();
        std::string state = !bundle.exists() ? "draft" : bundle.is_whole() ? "built" : "changed";
        if (is_decided && approval->decision != approved) state = "REJECTED";
        if (is_decided && state == "built") state = "approved";
        listing.packs.push_back({pack.name(), state});
        listing.templates.push_back(pack.name());
    }
    return listing;
}

}
