#include "engine/bench/bench.hpp"
#include "engine/files/json_file.hpp"
#include "engine/text/fill.hpp"
#include "game/content/rarities.hpp"
#include "game/items/item_tables.hpp"

#include <algorithm>
#include <map>
#include <set>

// Checks all records: ids must also occur elsewhere, and texts must match in both languages.
namespace qf {

namespace {

class Records {
public:
    explicit Records(const bench::Report& report) : report_(report) {}

    void read(const std::string& file, std::string_view key, const JsonValue& value) {
        using Kind = JsonValue::Kind;
        note_id(key);
        if (auto text = value.text()) {
            texts_.emplace(*text);
            if (note_id(*text) && key != "id") used_in_[std::string(*text)] = file;
            if (key == "rarity" && std::ranges::find(rarities, *text) == rarities.end())
                report_(file, *text, "is not a rarity");
        }
        if (value.kind() == Kind::list)
            for (auto [_, entry] : value) read(file, "", entry);
        if (value.kind() == Kind::object)
            for (auto [name, part] : value) {
                read(file, name, part);
                compare(file, part, value[std::string(name) + "_pt"]);
            }
    }

    // An id that occurs only once, and isn't a record's own, is usually a typing error. Players can't find
    // gear that no set, reward or species names.
    void report_unknown() {
        for (const auto& [key, _] : items::item_bases()) {
            ++named_["core.item." + key];
            if (!texts_.contains(key) && !texts_.contains("core.item." + key))
                report_("items", key, "can't be found in the game");
        }
        for (const auto& [id, file] : used_in_)
            if (named_.at(id) == 1) report_(file, id, "occurs only here");
    }

private:
    bool note_id(std::string_view text) {
        const bool is_id =
            (text.starts_with("core.") || text.starts_with("gen.")) && text.find(' ') == text.npos;
        if (is_id) ++named_[std::string(text)];
        return is_id;
    }

    void compare(const std::string& file, const JsonValue& english, const JsonValue& portuguese) {
        auto en = english.text(), pt = portuguese.text();
        if (!en || !pt) return;
        if (en->empty() != pt->empty()) report_(file, en->empty() ? *pt : *en, "lacks a language");
        if (placeholders(*en) != placeholders(*pt))
            report_(file, *en, "has different placeholders in English and Portuguese");
    }

    const bench::Report& report_;
    std::map<std::string, int, std::less<>> named_;
    std::map<std::string, std::string> used_in_;
    std::set<std::string, std::less<>> texts_;
};

void check_records(const bench::Report& report) {
    Records records(report);
    for (std::string_view folder : {"data", "living"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(files::content(folder)))
            if (entry.path().extension() == ".json")
                records.read(entry.path().filename().string(), "", read_json_file(entry.path()).root());
    records.report_unknown();
}

const bench::Check records{"records", check_records};

}

}
