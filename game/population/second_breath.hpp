#pragma once

#include "game/creatures/creature.hpp"

#include <map>

namespace qf {

// From level 60 on, some hunters strike so hard that great ones would die before they have shown anything. A
// great one that loses half of its health so quickly recovers once, and fights on with more strength.
class SecondBreath : public Encounter {
public:
    void step() override;

private:
    static constexpr float cadence_s = 0.25f;

    std::map<BodyId, float> fought_s_;  // since each was first hit
    float next_look_s_ = cadence_s;
};

}
