#pragma once

#include "game/rewards/drops.hpp"

namespace qf {

// Creatures sometimes leave an egg with a companion of their kind.
class HuntEggs : public Encounter {
public:
    static constexpr double elite_chance = 0.01, common_chance = 0.001;

    HuntEggs(const Session& session, const Hunter& hunter, Drops& drops)
        : session_(session), hunter_(hunter), drops_(drops) {}
    void creature_died(Creature& creature, const Hit& last) override;

    Rng rng = Rng::from_entropy();  // for eggs alone

private:
    const Session& session_;
    const Hunter& hunter_;
    Drops& drops_;
};

// Hatches the egg that a hunter picks up. Returns false if the companion couldn't be kept; the egg then stays
// there.
bool claim_hunt_egg(Session& session, const Hunter& hunter, const PetRecord& egg, Vec2 at);

}
