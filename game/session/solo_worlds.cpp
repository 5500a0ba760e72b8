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

// A file only counts if its name matches its label, so files of other hunters are ignored.
bool is_world(const Head& head, const files::Path& path, std::string_view hunter) {
    const double seed = head.solo_world_seed;
    return !head.solo_world.empty() && character_file::solo_world(hunter, head.solo_world) == path &&
           head.version == CharacterSave::current_version &&
           std::ranges::find(class_ids, head.class_id) != class_ids.end() && seed >= 0 &&
           seed <= std::numeric_limits<HuntSeed>::max() && seed == std::floor(seed);
}

std::optional<SoloWorldRow> world_at(const files::Path& path, std::string_view hunter) {
    using State = SoloWorldRow::State;
    const SavedCharacter saved = character_file::peek(path);
    if (saved.is_lost()) return SoloWorldRow{.state = State::lost};
    Head head;
    if (!read_json(saved.document.root(), head) || !is_world(head, path, hunter)) return std::nullopt;
    return SoloWorldRow{head.solo_world, static_cast<std::int64_t>(head.solo_world_seed),
                        saved.state == SavedCharacter::damaged ? State::damaged : State::whole};
}

}

SavedCharacter read(std::string_view hunter, std::string_view label) {
    const files::Path path = character_file::solo_world(hunter, label);
    const auto world = world_at(path, hunter);
    return world && world->state != SoloWorldRow::lost ? character_file::read(path) : SavedCharacter();
}

std::string unused_label(std::string_view hunter) {
    std::error_code error;
    for (int number = 2;; ++number) {
        std::string label = lang::t("world_number", number);
        if (!std::filesystem::exists(character_file::solo_world(hunter, label), error)) return label;
    }
}

std::vector<SoloWorldRow> list(std::string_view hunter) {
    std::vector<SoloWorldRow> rows;
    std::error_code error;
    const files::Path folder = character_file::solo_world(hunter, "").parent_path();
    std::filesystem::directory_iterator entry(folder, error), end;
    for (; !error && entry != end; entry.increment(error)) {
        if (entry->path().extension() != ".json") continue;
        if (auto world = world_at(entry->path(), hunter)) rows.push_back(std::move(*world));
    }
    std::ranges::sort(rows, {}, [](const SoloWorldRow& row) { return utf8::lower(row.label); });
    return rows;
}

}
