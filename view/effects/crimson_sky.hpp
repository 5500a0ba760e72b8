#pragma once

#include "engine/canvas/program.hpp"
#include "view/effects/storm_cast.hpp"

namespace qf {

// The lightning of a red storm. It doesn't come from its dragon's mouth, but from the sky above its target.
// The bolt creeps down while the dragon winds up, and each of its strikes has another shape.
class CrimsonSky {
public:
    static constexpr float altitude = 253;  // of a bolt's upper end, in pixels

    struct Shape {  // around the struck point, with the ground at y = 0
        std::vector<storm::Arc> paths;
        std::vector<float> births;  // when each arc appears on the way down: 0 in the sky, 1 on the ground
    };

    CrimsonSky();
    static void seed_trails(StormCast& cast, Rng& rng);  // lightning over the ground, from where it struck
    void draw(Canvas& canvas, const StormCast& cast) const;
    // Draws the cloud of the first red cast only: one is dark enough.
    void draw_cloud(Canvas& canvas, std::span<const StormCast> casts) const;

    const std::array<Shape, 4>& shapes() const { return shapes_; }

private:
    void draw_trails(storm::BoltMesh& mesh, const StormCast& cast) const;
    void draw_bolt(storm::BoltMesh& mesh, const StormCast& cast, float power) const;

    std::array<Shape, 4> shapes_;
    Program plasma_{"tempest_leader"}, anvil_{"storm_anvil"};
};

}
