#include "game/session/checkpoints.hpp"

namespace qf::checkpoints {

namespace {

constexpr int current_version = 1;

// The gold ledger continues when a checkpoint is restored, so checkpoints don't contain it.
struct WithoutLedger {
    CharacterSave save;

    static void fields(auto& field, auto& character) {
        auto kept = [&](std::string_view key, auto&&... value) {
            if (key != "gold_metrics") field(key, value...);
        };
        CharacterSave::fields(kept, character.save);
    }
};

struct CheckpointFile {
    int version = current_version;
    std::string name, slot;  // `slot` is the name of the character file that it belongs to
    WithoutLedger character;

    FIELDS(version, name, slot, character)
};

template <class T>
bool holds(const JsonValue& json, const T& expected) {
    T value{};
    return read_json(json, value) && value == expected;
}

}

std::optional<Checkpoint> read(const files::Path& character) {
    JsonDocument document = character_file::peek(character_file::checkpoint(character)).document;
    const JsonValue root = document.root();
    std::string name;
    read_json(root["name"], name);
    if (name.empty() || !holds(root["version"], current_version) ||
        !holds(root["slot"], character.filename().string()) ||
        !holds(root["character"]["version"], CharacterSave::current_version))
        return std::nullopt;
    return Checkpoint{std::move(name), std::move(document)};
}

bool write(const files::Path& character, std::string_view name, CharacterSave save) {
    const CheckpointFile checkpoint{
        .name = std::string(name), .slot = character.filename().string(), .character = {std::move(save)}};
    return character_file::write(character_file::checkpoint(character), to_json(checkpoint, "\t"));
}

}
