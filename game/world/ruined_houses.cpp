#include "game/world/world.hpp"

// A ruined house stays in its chunk's list, but its walls no longer block, and the ground below it counts
// again.
namespace qf {

const HousePlan* World::house(Vec2i key) const {
    for (const auto& chunk : chunks())
        for (const HousePlan& house : chunk->houses)
            if (house.key == key) return &house;
    return nullptr;
}

bool World::apply_house_ruin(Vec2i key, double work) {
    const bool falls = ruined_.insert_or_assign(key, work).second;
    if (falls) on_house_changed(key);
    return falls;
}

bool World::work_on_house(Vec2i key, double seconds) {
    constexpr double whole = rebuild_s - 0.00001;
    const auto ruin = ruined_.find(key);
    if (ruin == ruined_.end()) return false;
    ruin->second += seconds;
    if (ruin->second < whole) return false;
    restore_house(key);
    return true;
}

void World::restore_house(Vec2i key) {
    if (ruined_.erase(key) > 0) on_house_changed(key);
}

void World::on_house_changed(Vec2i key) {
    index_houses();
    const HousePlan* changed = house(key);
    if (!changed) return;
    settle_water_in(changed->bounds);
    house_changed.emit(*changed);
    growth_changed.emit(changed->near);
}

}
