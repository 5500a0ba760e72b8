#include "game/settlements/town_actor.hpp"

#include "game/stage/happenings.hpp"
#include "game/stage/stage.hpp"

namespace qf {

void TownActor::take_damage(const Hit& hit) {
    if (hit.amount <= 0) return;
    const Body* by = stage().find(hit.source);
    hp = std::max(hp - hit.amount, 1.0f);
    stage().tell(DamageNumber{place - Vec2(0, 18), hit.amount, hit.colour, hit.crit});
    hurt.emit(!by || by->side == Side::hunters);
}

}
