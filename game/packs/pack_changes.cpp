/*
 * Records decisions about a pack and creates new packs from existing ones. approve and reject
 * check their conditions and then share decide, which writes approval.json. create passes each
 * file of the template through drafted, which puts the new pack's name into the ids, and renames
 * the finished folder into place.
 */
#include "game/packs/pack_changes.hpp"

#include "engine/records/json.hpp"
#include "game/league/league.hpp"
#include "game/packs/pack_audit.hpp"
#include "game/packs/pack_bundle.hpp"

#include <fmt/format.h>
#include <unistd.h>

#include <cstdlib>

namespace qf {

static std::string decide(const ContentPack& pack, PackApproval approval) {
    const char* user = std::getenv("USER");
    approval.who = user && *user ? user : "somebody";
    approval.when = now_as_text();
    // Ties the decision to the content as it is now.
    approval.digest = pack.digest();
    return files::write(pack.folder() / "approval.json", to_json(approval, "  "))
               ? ""
               : "approval.json can't be written";
}

std::string approve(const ContentPack& pack, const std::string& note) {
    // PackBundle looks in the folder that belongs to the current digest, so a bundle built before
    // the pack was changed doesn't count.
    if (!PackBundle(pack).is_whole()) return "it can't have been reviewed: build it first";
    for (const PackFinding& finding : audit(pack).findings)
        if (finding.level == "bad" && finding.who != "approval")  // a rejection can be reversed
            return fmt::format("{}: {}", finding.who, finding.message);
    return decide(pack, {.decision = std::string(approved), .note = note});
}

std::string reject(const ContentPack& pack, const std::string& reason) {
    if (utf8::trimmed(reason).empty()) return "a rejection needs a reason";
    return decide(pack, {.decision = std::string(rejected), .reason = reason});
}

// Replaces the old name just where it follows a quotation mark and ends with a dot. From "marsh"
// to "bog", "marsh.eel" becomes "bog.eel", while "marshes.eel" stays. Files other than JSON are
// returned as they are, and a missing file gives nullopt.
std::optional<std::string> drafted(const ContentPack& from, std::string_view file, std::string_view name) {
    auto text = from.read(file);
    if (!text || !file.ends_with(".json")) return text;
    const std::string before = fmt::format("\"{}.", from.name()), after = fmt::format("\"{}.", name);
    // Continues behind the inserted text, so the loop ends even if the new name equals the old
    // one.
    for (std::size_t at = 0; (at = text->find(before, at)) != text->npos; at += after.size())
        text->replace(at, before.size(), after);
    return text;
}

std::string create(const ContentPack& from, const ContentPack& pack, const std::string& title) {
    if (!ContentPack::may_be_called(pack.name()))
        return "the name of a pack consists of small letters, digits and _";
    if (std::filesystem::exists(pack.folder())) return pack.name() + " already exists";
    const JsonDocument plan_there = JsonDocument::parse(drafted(from, "pack.json", pack.name()).value_or(""));
    PackPlan plan;
    if (!read_json(plan_there.root(), plan)) return "there is no pack called " + from.name();
    // The other fields of the plan come from the template. Since pack.json is written from this
    // plan, the loop below leaves it out.
    plan.title = title, plan.from = from.name();

    const files::Path unfinished =
        pack.folder().parent_path() / fmt::format(".{}.{}", pack.name(), ::getpid());
    std::error_code failed;
    std::filesystem::create_directories(unfinished, failed);
    bool written = files::write(unfinished / "pack.json", to_json(plan, "  "));
    for (const std::string& file : from.files())
        if (file != "pack.json")
            written =
                written && files::write(unfinished / file, drafted(from, file, pack.name()).value_or(""));
    if (written) std::filesystem::rename(unfinished, pack.folder(), failed);
    // A successful rename clears the error code, so an earlier error in it doesn't count here.
    if (written && !failed) return "";
    std::filesystem::remove_all(unfinished, failed);
    return pack.name() + " can't be written";
}

}
