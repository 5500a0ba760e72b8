/*
 * A placed elite is remembered by its body's id; its death moves the record to a resting list,
 * which is checked one site per step until the elite can be placed again.
 */
#include "game/population/elite_returns.hpp"

namespace qf {

void EliteReturns::set_home(const Creature& elite, const SpawnSpec& made) {
    homes_[elite.id()] = {.at = elite.place, .anchor = elite.pack_anchor, .who = made};
}

void EliteReturns::creature_died(Creature& creature, const Hit&) {
    const auto home = homes_.find(creature.id());
    if (home == homes_.end()) return;
    resting_.push_back(home->second);
    resting_.back().due = stage().seconds() + rest_s;
    homes_.erase(home);
}

void EliteReturns::step() {
    if (resting_.empty()) return;
    // Wraps around, so the index stays valid after the list has shrunk.
    next_ = (next_ + 1) % resting_.size();
    if (comes_back(resting_[next_])) resting_.erase(resting_.begin() + static_cast<std::ptrdiff_t>(next_));
}

bool EliteReturns::comes_back(Site& site) {
    const float nearest = wilds_.nearest_hunter(site.at);
    if (stage().seconds() < site.due || stage().hunters.all().empty() || wilds_.swarm_spawn_visible(site.at))
        return false;
    // Leaving is recorded once and sticks; the return itself waits for a later check, when a
    // hunter is within waking distance again.
    if (!site.settled) {
        site.settled = nearest >= clearance;
        return false;
    }
    if (nearest > wilds_.wake_distance() || wilds_.room() == 0 || !wilds_.world.is_walkable(site.at))
        return false;
    // The new body has a new id, so its home is registered afresh.
    set_home(wilds_.place(site.who.make(), site.at, site.anchor), site.who);
    return true;
}

}
