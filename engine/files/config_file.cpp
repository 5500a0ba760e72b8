/*
 * Parses settings into an ordered list of entries, looks them up and writes them back. Values are
 * kept as JSON text: they are checked while parsing and decoded again by each get. Parsing and
 * setting both go through set_text, so a repeated key keeps its first place but takes the last
 * value. Comments and blank lines aren't stored, so written() leaves them out.
 */
#include "engine/files/config_file.hpp"

namespace qf {

ConfigFile ConfigFile::parse(std::string_view text) {
    ConfigFile file;
    std::string section;
    while (!text.empty()) {
        std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = utf8::trimmed(text.substr(0, end));
        // The last line may lack a line feed; then end + 1 would lie past the end of the text.
        text.remove_prefix(std::min(end + 1, text.size()));

        if (line.empty() || line.front() == ';' || line.front() == '#') continue;
        if (line.front() == '[' && line.back() == ']') {
            section = line.substr(1, line.size() - 2);
            continue;
        }
        const std::size_t equals = line.find('=');
        // A text value without quotes, as in name=abc, isn't JSON, so its line is dropped and the
        // file counts as damaged.
        if (equals == line.npos || !JsonDocument::parse(line.substr(equals + 1)).root()) {
            file.is_whole_ = false;
            continue;
        }
        file.set_text(section, utf8::trimmed(line.substr(0, equals)),
                      std::string(utf8::trimmed(line.substr(equals + 1))));
    }
    return file;
}

ConfigFile ConfigFile::read(const files::Path& path, std::initializer_list<std::string_view> keys) {
    std::error_code error;
    // If the check itself fails, the file isn't taken as absent, and the attempt to read it
    // decides.
    if (!std::filesystem::exists(path, error) && !error) return {};
    const auto text = files::read(path);
    ConfigFile file = parse(text.value_or(""));
    // The required keys may be in any section. Damage already found by parse stays noted because
    // of the &=.
    file.is_whole_ &= text && std::ranges::all_of(keys, [&](std::string_view key) {
                          return std::ranges::find(file.entries_, key, &Entry::key) != file.entries_.end();
                      });
    if (!file.is_whole_) files::keep_aside(path, files::Original::stays);
    return file;
}

std::string ConfigFile::written() const {
    std::string text;
    const std::string* section = nullptr;
    for (const Entry& entry : entries_) {
        // Entries from before the first section line have an empty section name. They are written
        // under "[]", which parse reads back as the same empty name.
        if (!section || *section != entry.section) text += (section ? "\n[" : "[") + entry.section + "]\n";
        section = &entry.section;
        text += entry.key + "=" + entry.value + "\n";
    }
    return text;
}

JsonDocument ConfigFile::get(std::string_view section, std::string_view key) const {
    const std::string* text = find(section, key);
    return JsonDocument::parse(text ? *text : "");
}

std::vector<std::string> ConfigFile::keys(std::string_view section) const {
    std::vector<std::string> keys;
    for (const Entry& entry : entries_)
        if (entry.section == section) keys.push_back(entry.key);
    return keys;
}

// The section's own line may be damaged. Without it, keys are found in any section.
const std::string* ConfigFile::find(std::string_view section, std::string_view key) const {
    // A section counts as present only if it has an entry, since section lines alone aren't
    // stored.
    const bool named = std::ranges::find(entries_, section, &Entry::section) != entries_.end();
    for (const Entry& entry : entries_)
        if (entry.key == key && (!named || entry.section == section)) return &entry.value;
    return nullptr;
}

void ConfigFile::set_text(std::string_view section, std::string_view key, std::string value) {
    // Stays at the end for a new section. Entries of one section thus remain together, and
    // written() needs only one header for each.
    auto place = entries_.end();  // after the last entry of its section
    for (auto entry = entries_.begin(); entry != entries_.end(); ++entry) {
        if (entry->section != section) continue;
        if (entry->key == key) {
            entry->value = std::move(value);
            return;
        }
        place = entry + 1;
    }
    entries_.insert(place, {std::string(section), std::string(key), std::move(value)});
}

}
