#include "game/session/solo_worlds.hpp"

#include "game/skills/class_tree.hpp"

#include <algorithm>

namespace qf::solo_worlds {

namespace {

struct Head {
    int version = 0;
    std::string solo_world, class_id;
    double solo_world_seed = -1;

    FIELDS(version, solo_world, class_id, solo_world_seed)
};

// A file counts only under the name of its own label, so none can be slipped in from another hunter.
bool is_world(const Head& head, const files::Path& path, std::string_view hunter) {
    const double seed = head.solo_world_seed;
    return !head.solo_world.empty() && character_file::solo_world(hunter, head.solo_world) == path &&
           head.version == CharacterSave::current_version &&
           std::ranges::find(class_ids, head.class_id) != class_ids.end() && seed >= 0 &&
           seed <= std::numeric_limits<HuntSeed>::max() && seed == std::floor(seed);
}

}

std::optional<JsonDocument> read(const files::Path& path, std::string_view hunter) {
    JsonDocument document = JsonDocument::parse(files::read(path).value_or(""));
    Head head;
    if (!read_json(document.root(), head) || !is_world(head, path, hunter)) return std::nullopt;
    return document;
}

std::vector<SoloWorldRow> list(std::string_view hunter) {
    std::vector<SoloWorldRow> rows;
    std::error_code error;
    const files::Path folder = character_file::solo_world(hunter, "").parent_path();
    std::filesystem::directory_iterator entry(folder, error), end;
    for (; !error && entry != end; entry.increment(error)) {
        if (entry->path().extension() != ".json") continue;
        auto document = read(entry->path(), hunter);
        if (!document) continue;
        SoloWorldRow& row = rows.emplace_back();
        read_json(document->root()["solo_world"], row.label);
        read_json(document->root()["solo_world_seed"], row.seed);
    }
    std::ranges::sort(rows, {}, [](const SoloWorldRow& row) { return utf8::lower(row.label); });
    return rows;
}

}
