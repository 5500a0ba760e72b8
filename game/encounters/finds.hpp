#pragma once

#include "game/rewards/drops.hpp"
#include "game/settlements/landmarks.hpp"

namespace qf {

// Others were at the sights of the wild before, and left something: it belongs to whoever comes first.
class Finds : public Encounter {
public:
    Finds(const ProtoPlayer& hunter, const ProtoWorld& world, Drops& drops)
        : hunter_(hunter), landmarks_(world), drops_(drops) {}

    void step() override;

private:
    static constexpr float cadence_s = 0.5f;

    const ProtoPlayer& hunter_;
    Landmarks landmarks_;
    Drops& drops_;
    float next_look_s_ = cadence_s;
};

}
