#include "engine/bench/bench.hpp"
#include "engine/files/json_file.hpp"
#include "game/content/rarities.hpp"
#include "game/items/item_tables.hpp"

#include <algorithm>
#include <map>

// An id that stands in one place of all content, and describes nothing there, is one that nobody knows:
// mostly a slip of the hand.
namespace qf {

namespace {

struct Ids {
    const bench::Report& report;
    std::map<std::string, int, std::less<>> named;
    std::map<std::string, std::string, std::less<>> used_in;

    static bool is_id(std::string_view text) {
        return (text.starts_with("core.") || text.starts_with("gen.")) && text.find(' ') == text.npos;
    }
    void read(const std::string& file, std::string_view key, const JsonValue& value) {
        if (is_id(key)) ++named[std::string(key)];
        if (auto text = value.text(); text && is_id(*text)) {
            ++named[std::string(*text)];
            if (key != "id") used_in[std::string(*text)] = file;
        } else if (text && key == "rarity" && std::ranges::find(rarities, *text) == rarities.end()) {
            report(file, *text, "is no rarity");
        }
        const bool is_list = value.kind() == JsonValue::Kind::list;
        if (is_list || value.kind() == JsonValue::Kind::object)
            for (auto [inner, part] : value) read(file, is_list ? "" : inner, part);
    }
};

void check_ids(const bench::Report& report) {
    Ids ids{report, {}, {}};
    for (std::string_view folder : {"data", "living"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(files::content(folder)))
            if (entry.path().extension() == ".json")
                ids.read(entry.path().filename().string(), "", read_json_file(entry.path()).root());
    for (const auto& [key, _] : ProtoItems::item_bases()) ++ids.named["core.item." + key];
    for (const auto& [id, file] : ids.used_in)
        if (ids.named.at(id) == 1) report(file, id, "is named here alone");
}

const bench::Check ids{"ids", check_ids};

}

}
