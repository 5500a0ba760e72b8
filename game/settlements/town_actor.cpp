/*
 * Lowers a townsman's health, shows the blow and then tells the listeners, who can read the new
 * health.
 */
#include "game/settlements/town_actor.hpp"

#include "game/stage/happenings.hpp"
#include "game/stage/stage.hpp"

namespace qf {

void TownActor::take_damage(const Hit& hit) {
    if (hit.amount <= 0) return;
    // Nobody dies of a hit: 5 health less 20 leaves 1.
    hp = std::max(hp - hit.amount, 1.0f);
    stage().tell(DamageNumber{place - Vec2(0, 18), hit.amount, hit.colour, hit.crit});
    if (hit.kind != HitKind::field && !hit.quiet) {
        stage().tell(WoundContact{.who = id(), .at = hit.at.value_or(place), .direction = hit.direction});
        stage().tell(PlaySfx{Sfx::hit, place, -12});
    }
    hurt.emit(hit);
}

}
