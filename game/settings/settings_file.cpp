#include "game/settings/settings_file.hpp"

#include "engine/base/log.hpp"
#include "engine/base/platform.hpp"
#include "engine/records/json.hpp"
#include "engine/text/lang.hpp"
#include "game/content/rarities.hpp"
#include "game/settings/display.hpp"

#include <algorithm>
#include <cstdlib>

namespace qf {

constexpr double write_after_s = 0.25;  // without changes: dragging a slider changes its value many times
constexpr double try_again_after_s = 10;

Settings& settings() {
    static Settings all;
    return all;
}

bool& settings_are_saved() {
    static bool kept = true;
    return kept;
}

// --- reading ---

namespace {

// Reads each field by its rule. A field of the wrong type keeps its default.
struct SectionReader {
    JsonValue section;

    void operator()(std::string_view key, bool& value, Reads rule = Reads::as_default) const {
        JsonValue json = section[key];
        if (!json || read_json(json, value)) return;
        if (rule == Reads::as_off) value = false;
        if (rule == Reads::as_truth && json.number()) value = *json.number() != 0;
    }
    template <class T, class... Limits>
    void operator()(std::string_view key, T& value, const Limits&... limits) const {
        if (JsonValue json = section[key]) read_json(json, value, limits...);
    }
};

template <class T>
T read_section(const JsonValue& section) {
    T read;
    SectionReader field{section};
    T::fields(field, read);
    return read;
}

// --- texts by key ---

UnknownKeys texts_of(const JsonValue& object) {
    UnknownKeys texts;
    if (object.kind() == JsonValue::Kind::object)
        for (auto [key, value] : object) texts.emplace(key, value.raw());
    return texts;
}

// Writes a value as it was read, in the writer's layout.
void copy(JsonWriter& out, const JsonValue& value) {
    bool list = value.kind() == JsonValue::Kind::list;
    if (!list && value.kind() != JsonValue::Kind::object) return out.raw(value.raw());
    list ? out.begin_list() : out.begin_object();
    for (auto [key, entry] : value) {
        if (!list) out.key(key);
        copy(out, entry);
    }
    list ? out.end_list() : out.end_object();
}

std::string joined(const UnknownKeys& texts, std::string_view indent = "") {
    JsonWriter out(indent);
    out.begin_object();
    for (const auto& [key, text] : texts) {
        out.key(key);
        JsonDocument document = JsonDocument::parse(text);
        copy(out, document.root());
    }
    out.end_object();
    return out.take();
}

// Adds the fields that changed to the texts of their section.
template <class T>
void note_section(UnknownKeys& texts, const T& before, const T& now) {
    UnknownKeys old_texts = texts_of(JsonDocument::parse(to_json(before)).root());
    for (auto& [key, text] : texts_of(JsonDocument::parse(to_json(now)).root()))
        if (auto old = old_texts.find(key); old == old_texts.end() || old->second != text) texts[key] = text;
}

}

SettingsFile::SettingsFile(files::Path path, const Arguments& arguments) : path_(std::move(path)) {
    load();
    settings() = saved_.settings;
    DisplaySettings& display = settings().display;
    for (auto [argument, preview] : {std::pair("preview-scenery", &display.swaying_scenery),
                                     {"r434-cosmetic-art", &display.own_cosmetic_art},
                                     {"preview-actor-art", &display.painted_actors},
                                     {"preview-marsh-drake", &display.painted_marsh_drake}})
        *preview |= arguments.has(argument);
    saved_ = seen_ = now();  // what an argument switches on is not saved

    // Saved before players could choose the scale
    if (!display.scale_version && display.scale == WindowScale::integer) {
        display.scale = WindowScale::fit;
        display.scale_version = display::scale_settings_version;
        save();
    }
}

SettingsFile::Snapshot SettingsFile::now() { return {settings(), std::string(lang::code())}; }

bool SettingsFile::is_now(const Snapshot& kept) {
    return settings() == kept.settings && lang::code() == kept.lang;
}

void SettingsFile::load() {
    std::error_code error;
    const bool first_start = !std::filesystem::exists(path_, error) && !error;
    auto texts = read(path_);
    was_broken_ = !texts && !first_start;
    if (texts) texts_ = std::move(*texts);

    const JsonDocument document = JsonDocument::parse(joined(texts_.root));
    const JsonValue root = document.root();
    Settings& kept = saved_.settings;
    kept.display = read_section<DisplaySettings>(root["display"]);
    kept.audio = read_section<AudioSettings>(root["audio"]);
    if (auto lang = root["lang"].text())
        lang::set_lang(*lang);
    else if (const char* locale = std::getenv("LANG"); in_browser && locale)
        lang::set_lang(std::string_view(locale).substr(0, 2));  // the browser's language

    std::vector<std::string> hidden;
    for (std::string_view rarity : rarities)
        if (std::ranges::find(kept.display.hidden_loot_rarities, rarity) !=
            kept.display.hidden_loot_rarities.end())
            hidden.emplace_back(rarity);
    kept.display.hidden_loot_rarities = std::move(hidden);
}

// Returns nothing if there is no readable file. An unreadable one is renamed, so that it isn't overwritten.
std::optional<SettingsFile::Texts> SettingsFile::read(const files::Path& path) {
    std::error_code error;
    if (!std::filesystem::exists(path, error) && !error) return std::nullopt;
    const JsonDocument document = JsonDocument::parse(files::read(path).value_or(""));
    const JsonValue root = document.root();
    if (root.kind() == JsonValue::Kind::object)
        return Texts{texts_of(root), texts_of(root["display"]), texts_of(root["audio"])};
    files::keep_aside(path);
    return std::nullopt;
}

// --- writing ---

void SettingsFile::Texts::change(const Snapshot& before, const Snapshot& now) {
    if (now.settings.display != before.settings.display) {
        note_section(display, before.settings.display, now.settings.display);
        root["display"] = joined(display);
    }
    if (now.settings.audio != before.settings.audio) {
        note_section(audio, before.settings.audio, now.settings.audio);
        // The first change of a sound setting writes all of them.
        audio.merge(texts_of(JsonDocument::parse(to_json(now.settings.audio)).root()));
        root["audio"] = joined(audio);
    }
    if (now.lang != before.lang) root["lang"] = to_json(now.lang);
}

bool SettingsFile::Write::work() {
    if (auto found = read(path)) texts = std::move(*found);
    texts.change(before, now);
    written = files::write(path, joined(texts.root, "  ") + "\n");
    return true;
}

SettingsFile::Write SettingsFile::changes() const {
    Write write;
    write.path = path_;
    write.texts = texts_;
    write.before = saved_;
    write.now = now();
    return write;
}

void SettingsFile::note(const Write& write) {
    if (write.written) {
        texts_ = write.texts;
        saved_ = write.now;
    } else if (settings_are_saved()) {
        log::error(path_.string() + " could not be written; new settings last until the game ends");
    }
    settings_are_saved() = write.written;
    quiet_s_ = write.written ? 0 : -try_again_after_s;
}

bool SettingsFile::save() {
    if (writing_) note(writing_.wait());
    writing_ = {};
    if (is_now(saved_)) return true;
    Write write = changes();
    write.work();
    note(write);
    return write.written;
}

void SettingsFile::step(double real_seconds, Jobs& jobs) {
    if (writing_.done()) {
        note(writing_.result());
        writing_ = {};
    }
    if (!is_now(seen_)) {
        seen_ = now();
        quiet_s_ = 0;
        return;
    }
    quiet_s_ += real_seconds;
    if (quiet_s_ >= write_after_s && !writing_ && seen_ != saved_) writing_ = jobs.start(changes());
}

SettingsFile::~SettingsFile() { save(); }

}
