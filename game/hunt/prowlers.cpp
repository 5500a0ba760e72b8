#include "game/hunt/prowlers.hpp"

#include "game/creatures/proto_creature.hpp"
#include "game/hunter/proto_player.hpp"

namespace qf {

// They come from beyond the hunter's sight, and those left far behind are forgotten.
void Prowlers::step(Stage& stage, const ProtoPlayer& hunter) {
    next_s_ -= Body::step_s;
    if (next_s_ > 0) return;
    next_s_ = cadence_s;

    std::size_t living = 0;
    for (ProtoCreature& creature : stage.creatures) {
        if (glm::distance(creature.place, hunter.place) > lost)
            creature.leave();
        else
            ++living;
    }
    if (living >= most || hunter.dead) return;
    const Vec2 at = stage.world.random_walkable_in_ring(hunter.place, nearest, farthest, stage.rng);
    if (hunter.sight.around(hunter.place).contains(at) || !stage.world.is_walkable(at)) return;
    auto stalker = std::make_unique<ProtoCreature>();
    stalker->setup_archetype("stalker");
    stalker->place = stalker->pack_anchor = at;
    stage.add(std::move(stalker));
}

}
