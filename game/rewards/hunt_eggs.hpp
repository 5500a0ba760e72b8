#pragma once

#include "game/rewards/drops.hpp"

namespace qf {

// Now and then a creature leaves an egg, with a companion of its kind in it.
class HuntEggs : public Encounter {
public:
    static constexpr double elite_chance = 0.01, common_chance = 0.001;

    HuntEggs(const Session& session, Drops& drops) : session_(session), drops_(drops) {}
    void creature_died(Creature& creature, const Hit& last) override;

    Rng rng = Rng::from_entropy();  // for nothing else, one number for each creature

private:
    const Session& session_;
    Drops& drops_;
};

// Whoever picks up an egg hatches it at once. False: it could not be kept, and lies there still.
bool claim_hunt_egg(Session& session, const Hunter& hunter, const PetRecord& egg, Vec2 at);

}
