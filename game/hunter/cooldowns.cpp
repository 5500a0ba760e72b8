/*
 * Files cooldowns under the base id, so that a variant finds the entry of its skill. Entries stay
 * in the list after they run out, until clear(), and a skill without one reads as 0 left and 0
 * duration.
 */
#include "game/hunter/cooldowns.hpp"

#include "game/skills/skill_def.hpp"

#include <algorithm>

namespace qf {

const Cooldowns::Running* Cooldowns::find(std::string_view skill_id) const {
    auto found = std::ranges::find(running_, base_skill_id(skill_id), &Running::id);
    return found == running_.end() ? nullptr : &*found;
}

void Cooldowns::start(std::string_view skill_id, float seconds) {
    const std::string_view id = base_skill_id(skill_id);
    auto found = std::ranges::find(running_, id, &Running::id);
    // insert() returns the new place, which is needed because the vector may have moved its
    // elements.
    if (found == running_.end()) found = running_.insert(found, Running{.id = std::string(id)});
    found->left = found->duration = seconds;
}

float Cooldowns::left(std::string_view skill_id) const {
    const Running* running = find(skill_id);
    return running ? running->left : 0;
}

float Cooldowns::duration(std::string_view skill_id) const {
    const Running* running = find(skill_id);
    return running ? running->duration : 0;
}

}
