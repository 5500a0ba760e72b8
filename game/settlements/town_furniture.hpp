#pragma once

#include "game/settlements/hunt_refuge.hpp"
#include "game/stage/encounter.hpp"

namespace qf {

// What people have put up in front of their houses, at every refuge and in the watch town: a campfire, a
// bench, a cart. They talk about these things.
class TownFurniture : public Encounter {
public:
    explicit TownFurniture(const World& world) : world_(world), refuge_(world) {}
    void step() override;

private:
    const World& world_;
    const HuntRefuge refuge_;
    std::vector<Vec2> furnished_;  // the middles of those settlements
    float next_look_s_ = 0;
};

}
