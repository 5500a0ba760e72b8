#include "game/settlements/town_guard.hpp"

#include "game/frames/frame_set.hpp"
#include "game/hunter/hunter.hpp"

namespace qf {

TownGuard::TownGuard() {
    numbers = {.move_speed = 93,
               .aggro_range = 1000,  // the town chooses their targets
               .attack_reach = 33,
               .attack_arc_deg = 110,
               .windup_time = 0.48f,
               .attack_cd = 0.8f,
               .melee_hits_companions = false};
    loot.drops_essence = false;
    capture.possible = false;
    art.frames = frame_set("folk_town_guard");
    art.lift = 0;
    name_tag = lang::both("town_law_guard");
    post.emplace();
    may_sleep = false;
    bystander = true;
}

// Companions of hunters stop attacking the guard.
void TownGuard::pursue(const Body& whom) {
    target_override = stage().ref(whom);
    threat_ = false;
}

void TownGuard::stand_down() {
    target_override = {};
    cancel_windup(0);
}

bool TownGuard::is_threat() const {
    const Body* prey = choose_target();
    return prey && prey->side == Side::hunters && Creature::is_threat();
}

void TownGuard::take_damage(const Hit& hit) {
    Creature::take_damage(hit);
    if (hit.amount > 0) hurt.emit(hit);
}

// If the hunter hides in a house, the guard comes through its door.
void TownGuard::chase(Body& target) {
    if (!dynamic_cast<Hunter*>(&target) || stage().world.air_path_clear(place, target.place))
        return Creature::chase(target);
    approach(target.place, speed() * step_s);
}

// A hunter who dodges, is behind a wall or has just been revived can't be seized.
void TownGuard::deliver_melee_hit(Body& target) {
    auto* hunter = dynamic_cast<Hunter*>(&target);
    if (!hunter) return Creature::deliver_melee_hit(target);
    if (hunter->dodge.running() || hunter->has_spawn_protection()) return;
    if (stage().world.air_path_clear(place, hunter->place)) apprehended.emit(*hunter);
}

}
