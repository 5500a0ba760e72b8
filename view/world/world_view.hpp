#pragma once

#include "view/world/ground_view.hpp"

namespace qf {

// The world as it lies there, without anybody in it. Whoever adds a layer (grass, water, trees, houses) gives
// it a class with a draw() of its own, a depth in view/kit/depths.hpp and a line here.
class WorldView {
public:
    explicit WorldView(ProtoWorld& world) : land_(world) {}
    explicit WorldView(DungeonWorld& world) : land_(world, &world.layout()) {}

    void draw(Canvas& canvas, const Camera& camera);

    const LandMap& land() const { return land_; }

private:
    LandMap land_;
    GroundView ground_{land_};
};

}
