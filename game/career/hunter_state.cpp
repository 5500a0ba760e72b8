#include "game/career/hunter_state.hpp"

#include "game/items/roll_item.hpp"
#include "game/skills/learning.hpp"

namespace qf {

bool HunterState::operator==(const HunterState&) const = default;

int points_to_spend(const HunterState& hunter) {
    return hunter.training.attribute_points +
           learning::points_to_spend(hunter.skills, {hunter.class_id, hunter.level});
}

// Calls `each` with the uid of every item, companion and mount.
static void visit_uids(auto& hunter, const auto& each) {
    auto visit_one = [&](auto& thing) {
        if (thing.uid > 0) each(thing.uid);
    };
    auto visit = [&](auto& things) {
        for (auto& thing : things) visit_one(thing);
    };
    visit(hunter.items.inventory);
    visit(hunter.items.equipment.worn);
    visit(hunter.items.skill_runes.runes);
    visit(hunter.companions.pets);
    for (auto& pet : hunter.companions.stables)
        if constexpr (requires { pet.edit(); })
            visit_one(pet.edit());
        else
            visit_one(*pet);
    visit(hunter.mounts.mounts);
    visit(hunter.items.stash);
}

std::vector<std::int64_t> owned_uids(const HunterState& hunter) {
    std::vector<std::int64_t> uids;
    visit_uids(hunter, [&](std::int64_t uid) { uids.push_back(uid); });
    return uids;
}

// A damaged file may contain an id so high that none would be left after it. That item gets a new one.
void reserve_uids(HunterState& hunter) {
    constexpr std::int64_t too_high = 1'000'000'000'000'000;
    visit_uids(hunter, [](std::int64_t uid) {
        if (uid < too_high) items::bump_uid(uid);
    });
    visit_uids(hunter, [](std::int64_t& uid) {
        if (uid >= too_high) uid = items::next_uid();
    });
}

}
