#include "game/settlements/raider.hpp"

#include "engine/text/lang.hpp"
#include "game/content/tiles.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

Raider::Raider() {
    skill(dives).nearest = 2.5f * tile_px, skill(dives).farthest = 6 * tile_px;
    skill(gusts).farthest = 3.5f * tile_px;
    skills_ = {skill(dives), skill(gusts)};
    skill(dives).left = 8, skill(gusts).left = 9;  // leaves players time to save its prey
    capture.possible = false;
    may_sleep = false;
}

// At every level, it has only as much health as a town can deal with.
void Raider::set_up() {
    hp = max_hp = 280;
    display_name = name_tag = lang::both("town_raider");
    give_chase();
}

void Raider::chase(Body& target) {
    if (!begin_skill(target)) approach(target.place, speed() * step_s);
}

void Raider::fly_off() {
    dead = true;
    leave();
    stage().tell(Dust{place, 2});
    stage().tell(PlaySfx{Sfx::wings_rise, place, -4});
}

}
