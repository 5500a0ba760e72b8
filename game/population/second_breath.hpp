#pragma once

#include "game/creatures/creature.hpp"

#include <map>

namespace qf {

// From level 60 on some hunters strike so hard that great ones would fall before they have shown anything.
// Whoever has lost half of their health so soon draws a second breath, once, and fights on in earnest.
class SecondBreath : public Encounter {
public:
    void step() override;

private:
    static constexpr float cadence_s = 0.25f;

    std::map<BodyId, float> fought_s_;  // since they were first struck
    float next_look_s_ = cadence_s;
};

}
