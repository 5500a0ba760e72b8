#include "game/population/residency.hpp"

#include "game/combat/projectile.hpp"
#include "game/population/frontier_bosses.hpp"
#include "game/population/warlords.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/map_signs.hpp"

#include <algorithm>

namespace qf {

void Residency::step() {
    constexpr float cadence_s = 2;
    const BodyId jumped = find_jump();
    if (jumped) arrived_ = jumped;
    if (timer_fired(next_sweep_s_, cadence_s, Body::step_s) || jumped) sweep();
    if (arrived_)
        wake_all();
    else
        wake_one();
    if (std::exchange(marked_, stage().sleepers().size()) != stage().sleepers().size())
        mark_sleeping_bosses();
}

// Hunters who travel or are revived: nobody walks or leaps that far in one step.
BodyId Residency::find_jump() {
    constexpr float farthest_step = 3 * tile_size;
    BodyId jumped = 0;
    for (const Body* hunter : stage().hunters.all()) {
        const auto [last, is_new] = places_.try_emplace(hunter->id(), hunter->place);
        const Vec2 before = std::exchange(last->second, hunter->place);
        if (is_new || glm::distance(before, hunter->place) > farthest_step) jumped = hunter->id();
    }
    return jumped;
}

void Residency::sweep() {
    wake_distance_ = wilds_.wake_distance();
    const float far = wilds_.sleep_distance();
    for (Creature& creature : stage().creatures) {
        if (!may_sleep(creature, far)) continue;
        if (creature.placed_as.army)
            creature.leave();  // others of the army take its place
        else
            creature.fall_asleep();
    }
}

bool Residency::may_sleep(const Creature& creature, float far) const {
    const Creature* partner = creature.mate();
    return creature.may_sleep && !creature.leaving() && wilds_.nearest_hunter(creature.place) > far &&
           (!partner || wilds_.nearest_hunter(partner->place) > far) && !is_in_danger(creature);
}

bool Residency::is_in_danger(const Creature& creature) const {
    auto reaches = [&](Vec2 from, float distance, float seconds) {
        return glm::distance(from, creature.place) <=
               distance + creature.body_radius + creature.numbers.move_speed * seconds;
    };
    for (const Projectile& shot : stage().friendly_shots)
        if (reaches(shot.place, glm::length(shot.velocity) * shot.lifetime + shot.body_radius, shot.lifetime))
            return true;
    for (const Hunter& hunter : stage().hunters)
        for (const GroundBurst& burst : hunter.ground_bursts.pending())
            if (reaches(burst.warning.point, burst.warning.radius, burst.warning.remaining)) return true;
    return false;
}

// Checks some of the sleepers in each step and wakes one, or a pair, so that neither a crowd nor thousands of
// distant sleepers cost much.
void Residency::wake_one() {
    constexpr std::size_t looks = 256;
    const std::vector<Body*>& sleepers = stage().sleepers();
    for (std::size_t i = 0; i < std::min(looks, sleepers.size()); ++i) {
        next_ = (next_ + 1) % sleepers.size();
        if (wake_near(*sleepers[next_])) return;
    }
}

// A hunter who arrives hasn't seen the place yet. So all wake there at once, also in view of that hunter, but
// not of others. Where the ground is still loading, they wake once it is ready. Those who had followed
// hunters there are at home again, so that nobody arrives among them.
void Residency::wake_all() {
    const std::vector<Body*>& sleepers = stage().sleepers();
    for (std::size_t i = sleepers.size(); i-- > 0;)
        if (i < sleepers.size()) wake_near(*sleepers[i]);  // pairs leave this list together
    const bool loads = std::ranges::any_of(sleepers, [&](const Body* sleeper) {
        return !stage().world.is_ready_at(sleeper->place) && is_in_view(*sleeper);
    });
    if (!loads) arrived_ = 0;
}

bool Residency::wake_near(Body& sleeper) {
    if (wilds_.nearest_hunter(sleeper.place) > wake_distance_) return false;
    Body* other = partner_of(sleeper);
    const std::size_t together = other ? 2 : 1;
    if (!may_wake(sleeper, together) || (other && !may_wake(*other, together))) return false;
    for (Body* rested : {&sleeper, other}) {
        if (!rested) continue;
        if (auto* creature = dynamic_cast<Creature*>(rested); creature && arrived_) creature->return_home();
        rested->teleport(stage().world.resume_point(rested->place));  // rock may have closed there
        stage().wake(*rested);
    }
    return true;
}

// Shows sleeping bosses on every hunter's map, except warlords: they were on their way, and have no place of
// their own.
void Residency::mark_sleeping_bosses() {
    std::vector<DormantBossMark>& marks = stage().show<MapSigns>().dormant_bosses;
    marks.clear();
    for (const Body* sleeper : stage().sleepers()) {
        const auto* creature = dynamic_cast<const Creature*>(sleeper);
        if (creature && !creature->dead && creature->is_boss() && !creature->placed_as.warlord)
            marks.push_back({creature->place, creature->encounter_rank()});
    }
}

Body* Residency::partner_of(const Body& sleeper) const {
    if (sleeper.partner.id == 0) return nullptr;
    const std::vector<Body*>& sleepers = stage().sleepers();
    const auto partner = std::ranges::find(sleepers, sleeper.partner.id, &Body::id);
    return partner == sleepers.end() ? nullptr : *partner;
}

// Any part of the body counts. With a wider margin, the corners of the view would reach farther than the
// distance at which creatures wake, and a creature there would stay asleep while hunters walk past.
bool Residency::is_in_view(const Body& sleeper, BodyId but) const {
    return wilds_.swarm_spawn_visible(sleeper.place, sleeper.body_radius, but);
}

bool Residency::may_wake(const Body& sleeper, std::size_t together) const {
    if (wilds_.room() < together || !stage().world.is_ready_at(sleeper.place)) return false;
    if (is_in_view(sleeper, arrived_)) return false;
    const auto* creature = dynamic_cast<const Creature*>(&sleeper);
    if (!creature) return true;
    if (creature->placed_as.warlord) return Warlords::has_roaming_boss_slot(stage());
    return !creature->placed_as.frontier_boss || FrontierBosses::frontier_boss_slot_available(stage());
}

}
