#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// Behind the keep lies a temple. Once its gate is won, the ferryman waits there for whoever comes near, and
// once in each hunt.
class TempleEncounter : public Encounter {
public:
    explicit TempleEncounter(Wilds& wilds) : wilds_(wilds) {}

    void step() override;

private:
    void check_arrival();
    void place_ferrier(Vec2 at);

    Wilds& wilds_;
    float next_look_s_ = 0;
    bool spawned_ = false;
};

}
