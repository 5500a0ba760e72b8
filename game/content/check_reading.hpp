#pragma once

#include "engine/bench/bench.hpp"
#include "engine/text/lang.hpp"
#include "game/content/load.hpp"

#include <cmath>
#include <set>

namespace qf {

// Reports everything in a content file that its records don't read: misspelt keys, unknown words and values
// of the wrong type.
inline void report_unread(const bench::Report& report, const std::string& file, const std::string& key,
                          const JsonValue& authored, const JsonValue& read) {
    using Kind = JsonValue::Kind;
    if (read.kind() != authored.kind()) return report(file, key, "is not read");
    if (auto number = authored.number();
        number && std::abs(*number - *read.number()) > 1e-4 * std::abs(*number))
        return report(file, key, "is read as another number");
    if (authored.text() != read.text() || authored.boolean() != read.boolean())
        return report(file, key, "is read as something else");
    if (authored.kind() == Kind::object) {
        for (auto [name, value] : authored)
            report_unread(report, file, key + (key.empty() ? "" : ".") + std::string(name), value,
                          read[name]);
    } else if (authored.kind() == Kind::list) {
        if (authored.size() != read.size()) return report(file, key, "holds an entry that is not read");
        auto other = read.begin();
        for (auto [_, value] : authored) {
            auto id = value["id"].text();
            report_unread(report, file, id ? std::string(*id) : key + "[]", value, (*other).second);
            ++other;
        }
    }
}

inline void check_bilingual(const bench::Report& report, std::string_view file, std::string_view key,
                            const Bilingual& text) {
    if (text.en.empty() || text.pt.empty()) report(file, key, "a text lacks a language");
}

// The files that were checked like this. "workbench content" reports every other one, so that no new file is
// forgotten.
inline std::set<std::string>& files_with_checked_keys() {
    static std::set<std::string> all;
    return all;
}

template <class T>
void check_reading_file(const bench::Report& report, const std::string& file) {  // "living/chapter.json"
    files_with_checked_keys().insert(file);
    JsonDocument authored = JsonDocument::parse(files::read(files::content(file)).value_or(""));
    if (!authored.root()) return report(file, "", "cannot be read: " + authored.error());
    T record{};
    read_json(authored.root(), record);
    JsonDocument read = JsonDocument::parse(to_json(record));
    report_unread(report, file, "", authored.root(), read.root());
}

template <class T>
void check_reading(const bench::Report& report, const std::string& name) {  // as for load_content
    check_reading_file<T>(report, "data/" + name + ".json");
}

}
