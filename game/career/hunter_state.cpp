#include "game/career/hunter_state.hpp"

namespace qf {

bool HunterState::operator==(const HunterState&) const = default;

std::vector<std::int64_t> owned_uids(const HunterState& hunter) {
    std::vector<std::int64_t> uids;
    auto add = [&](const auto& things) {
        for (const auto& thing : things)
            if (thing.uid > 0) uids.push_back(thing.uid);
    };
    add(hunter.items.inventory);
    add(hunter.items.equipment);
    add(hunter.items.skill_runes.runes);
    add(hunter.companions.pets);
    add(hunter.companions.stables);
    add(hunter.mounts.mounts);
    add(hunter.items.stash);
    return uids;
}

}
