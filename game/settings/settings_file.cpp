#include "game/settings/settings_file.hpp"

#include "engine/base/log.hpp"
#include "engine/records/json.hpp"
#include "engine/text/lang.hpp"
#include "game/content/rarities.hpp"
#include "game/settings/display.hpp"

#include <algorithm>

namespace qf {

constexpr double write_after_s = 0.25;  // of quiet: a slider that is dragged changes its value many times
constexpr double try_again_after_s = 10;

Settings& settings() {
    static Settings all;
    return all;
}

// --- reading ---

namespace {

// Reads each field by its rule; one of a wrong kind keeps its default.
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

UnknownKeys texts_of(const JsonValue& object) {
    UnknownKeys texts;
    if (object.kind() == JsonValue::Kind::object)
        for (auto [key, value] : object) texts.emplace(key, value.raw());
    return texts;
}

}

SettingsFile::SettingsFile(files::Path path, std::span<const std::string> arguments)
    : path_(std::move(path)) {
    load();
    auto asked = [&](std::string_view argument) {
        return std::ranges::find(arguments, argument) != arguments.end();
    };
    settings() = kept_;
    settings().display.preview_scenery |= asked("--preview-scenery");
    settings().display.preview_cosmetic_art |= asked("--r434-cosmetic-art");
    kept_ = seen_ = settings();  // what an argument switches on is not kept

    DisplaySettings& display = settings().display;
    if (!display.scale_version && display.scale == WindowScale::integer) {  // from before it was a choice
        display.scale = WindowScale::fit;
        display.scale_version = ProtoDisplay::scale_settings_version;
        save();
    }
}

void SettingsFile::load() {
    std::error_code error;
    bool first_start = !std::filesystem::exists(path_, error) && !error;
    JsonDocument document = JsonDocument::parse(first_start ? "{}" : files::read(path_).value_or(""));
    JsonValue root = document.root();
    if (root.kind() != JsonValue::Kind::object) {
        was_broken_ = true;
        files::keep_aside(path_);
        root = {};
    }
    root_ = texts_of(root);
    display_ = texts_of(root["display"]);
    audio_ = texts_of(root["audio"]);
    kept_.display = read_section<DisplaySettings>(root["display"]);
    kept_.audio = read_section<AudioSettings>(root["audio"]);
    if (auto lang = root["lang"].text()) ProtoLang::set_lang(*lang);
    kept_lang_ = seen_lang_ = ProtoLang::lang();

    std::vector<std::string> hidden;
    for (std::string_view rarity : rarities)
        if (std::ranges::find(kept_.display.hidden_loot_rarities, rarity) !=
            kept_.display.hidden_loot_rarities.end())
            hidden.emplace_back(rarity);
    kept_.display.hidden_loot_rarities = std::move(hidden);
}

// --- writing ---

// Writes a value as it was read, in the writer's own layout.
static void copy(JsonWriter& out, const JsonValue& value) {
    bool list = value.kind() == JsonValue::Kind::list;
    if (!list && value.kind() != JsonValue::Kind::object) return out.raw(value.raw());
    list ? out.begin_list() : out.begin_object();
    for (auto [key, entry] : value) {
        if (!list) out.key(key);
        copy(out, entry);
    }
    list ? out.end_list() : out.end_object();
}

static std::string joined(const UnknownKeys& texts, std::string_view indent = "") {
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

// Puts the fields that changed among the texts of their section.
template <class T>
static void note_section(UnknownKeys& texts, const T& before, const T& now) {
    UnknownKeys old_texts = texts_of(JsonDocument::parse(to_json(before)).root());
    for (auto& [key, text] : texts_of(JsonDocument::parse(to_json(now)).root()))
        if (auto old = old_texts.find(key); old == old_texts.end() || old->second != text) texts[key] = text;
}

bool SettingsFile::changed() const {
    return unwritten_ || settings() != kept_ || ProtoLang::lang() != kept_lang_;
}

SettingsFile::Write SettingsFile::changes() {
    if (settings().display != kept_.display) {
        note_section(display_, kept_.display, settings().display);
        root_["display"] = joined(display_);
    }
    if (settings().audio != kept_.audio) {
        for (auto& [key, text] : texts_of(JsonDocument::parse(to_json(settings().audio)).root()))
            audio_[key] = text;
        root_["audio"] = joined(audio_);
    }
    if (ProtoLang::lang() != kept_lang_) root_["lang"] = to_json(ProtoLang::lang());
    kept_ = settings();
    kept_lang_ = ProtoLang::lang();
    Write write;
    write.path = path_;
    write.text = joined(root_, "  ") + "\n";
    return write;
}

void SettingsFile::note(const Write& write) {
    if (!write.written && !unwritten_)
        log::error(path_.string() + " could not be written; new settings last until the game ends");
    unwritten_ = !write.written;
    quiet_s_ = unwritten_ ? -try_again_after_s : 0;
}

bool SettingsFile::save() {
    if (writing_) note(writing_.wait());
    writing_ = {};
    if (!changed()) return true;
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
    if (settings() != seen_ || ProtoLang::lang() != seen_lang_) {
        seen_ = settings();
        seen_lang_ = ProtoLang::lang();
        quiet_s_ = 0;
        return;
    }
    quiet_s_ += real_seconds;
    if (quiet_s_ >= write_after_s && !writing_ && changed()) writing_ = jobs.start(changes());
}

SettingsFile::~SettingsFile() { save(); }

}
