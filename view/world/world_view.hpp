#pragma once

#include "view/world/ground_view.hpp"
#include "view/world/scenery_view.hpp"

namespace qf {

// The world as it lies there, without anybody in it. Whoever adds a layer (grass, water, trees, houses) gives
// it a class with a draw() of its own, a depth in view/kit/depths.hpp and a line here.
class WorldView {
public:
    explicit WorldView(ProtoWorld& world) : land_(world), scenery_(world, land_) {}
    explicit WorldView(DungeonWorld& world) : land_(world, &world.layout()), scenery_(world, land_) {}
    WorldView(const WorldView&) = delete;
    WorldView& operator=(const WorldView&) = delete;

    void draw(Canvas& canvas, const Camera& camera);

    const LandMap& land() const { return land_; }
    SceneryView& scenery() { return scenery_; }

private:
    LandMap land_;
    GroundView ground_{land_};
    SceneryView scenery_;
};

}
