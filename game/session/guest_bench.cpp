#include "game/session/guest_bench.hpp"

#include "game/session/character_file.hpp"
#include "game/skills/class_tree.hpp"

#include <fmt/format.h>

#include <filesystem>

namespace qf::bench {

static const SaveListRow& last_played(const std::vector<SaveListRow>& saves) {
    return *std::ranges::max_element(saves, {}, [](const SaveListRow& save) {
        return std::filesystem::last_write_time(character_file::main_save(save.name));
    });
}

bool log_in_guest(Session& session, const Arguments& given) {
    const auto saves = accounts::list_saves();
    if (!given.has("class") && !saves.empty()) {
        session.login(last_played(saves).name);
        return false;
    }
    const std::string class_id = "core.class." + given.option("class", "reaver");
    const auto skills = class_tree(class_id).starter_loadout();
    const std::string name = saves.empty() ? "Hunter" : fmt::format("Hunter {}", saves.size() + 1);
    session.create_hunter(name, {class_id, {skills.begin(), skills.end()}, {}});
    return true;
}

}
