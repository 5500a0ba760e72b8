#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// Legends that may lead a swarm. Each wave has one chance, which grows with the distance from the start.
// After several waves without one, the next wave has one.
class Warlords : public Encounter {
public:
    explicit Warlords(Wilds& wilds) : wilds_(wilds) {}

    void step() override;
    bool roll_roaming_boss(int danger, Rng& rng);  // returns whether one leads the wave that was just planned
    Creature& spawn_roaming_boss(Vec2 at, int danger, Rng& rng);

    static Creature& place_one(Wilds& wilds, Vec2 at, Rng& rng);
    static int alive(const Stage& stage);
    static bool has_roaming_boss_slot(const Stage& stage) { return alive(stage) < 3; }

private:
    Wilds& wilds_;
    float next_check_s_ = 6, rest_s_ = 0;
    int misses_ = 0;
};

}
