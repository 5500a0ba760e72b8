#include "game/settlements/stray_blows.hpp"

#include "game/creatures/creature.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/footprint.hpp"
#include "game/stage/stage.hpp"

#include <algorithm>

namespace qf {

static constexpr float reach = 15 * tile_size;  // players begin to strike some 200 pixels before a beast

// A beast that died before it noticed the hunter was fought, too.
void StrayBlows::look_around(const Stage& stage) {
    const bool fights = std::ranges::any_of(stage.creatures.all(), [&](const Body* body) {
        const auto& beast = static_cast<const Creature&>(*body);
        return (beast.dead || beast.phase() != CreaturePhase::idle) && !beast.bystander &&
               stage.hunters.nearest(beast.place, reach);
    });
    if (fights) last_fight_s_ = stage.seconds();
}

// The first attack on a beast that hasn't noticed the hunter yet may hit a person.
static bool aims_at_beast(const Hunter& hunter) {
    constexpr float beside = 2 * tile_size;
    const Vec2 end = hunter.place + direction_of(hunter.intent.aim - hunter.place) * reach;
    const Footprint line = Footprint::lane(hunter.place, end, beside);
    for (const Creature& beast : hunter.stage().creatures)
        if (!beast.bystander && line.touches(beast.place, beast.body_radius)) return true;
    return false;
}

bool StrayBlows::on_purpose(const Stage& stage, const Hit& hit) {
    look_around(stage);
    const Body* by = stage.find(hit.source);
    if (!by || by->side != Side::hunters || stage.seconds() - last_fight_s_ < forgiven_s) return false;
    const auto* hunter = dynamic_cast<const Hunter*>(by);
    return !hunter || !aims_at_beast(*hunter);
}

}
