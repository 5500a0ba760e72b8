#pragma once

#include "game/frames/anim_state.hpp"
#include "game/frames/body_place.hpp"

// Shots hit what the player sees: the silhouette of the current picture, not a circle around the feet.
namespace qf::projectile_body {

// A shot's path during a part of one fixed step, and the body's movement during the whole step.
struct Sweep {
    Vec2 from{0, 0}, to{0, 0};  // the shot's centre
    float radius = 0;
    Vec2 motion{0, 0};         // of the body
    float start = 0, end = 1;  // the part of the step, as fractions
};

struct Hit {
    enum class Kind {
        miss,
        touch,
        no_silhouette  // the current picture has no rows: hit the body as a circle
    } kind = Kind::miss;
    float entry = 0;     // the fraction of the swept path at which the shot first touches the body
    Vec2 contact{0, 0};  // on the body, at its place at that moment
};

// `pose` places the body's pictures in the world at the end of the step.
Hit sweep_pose(const AnimState& anim, const BodyPlace& place, const Transform& pose, const Sweep& sweep);

Rect bounds(const AnimState& anim, const BodyPlace& place);  // of the silhouette, before the pose
Vec2 center(const AnimState& anim, const BodyPlace& place, const Transform& pose);

// When a point that starts at `offset` from a circle's centre enters the circle, as a fraction of `step`;
// infinity if it doesn't.
float circle_entry(Vec2 offset, Vec2 step, float extent);

}
