#pragma once

#include "game/rewards/drops.hpp"
#include "game/settlements/landmarks.hpp"

namespace qf {

// The sights of the wild. The map shows the next one, and whoever comes to a sight first finds what others
// have left there.
class Sights : public Encounter {
public:
    Sights(const Hunter& hunter, const World& world, Drops& drops)
        : hunter_(hunter), landmarks_(world), drops_(drops) {}

    void step() override;

private:
    static constexpr float cadence_s = 0.5f;

    void show_on_map() const;
    void lay_find(bool great);

    const Hunter& hunter_;
    Landmarks landmarks_;
    Drops& drops_;
    float next_look_s_ = cadence_s;
};

}
