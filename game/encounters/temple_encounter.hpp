#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// The temple behind the keep. Once the keep's gate is open, the ferryman waits there for hunters who come
// near, once per hunt.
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
