#pragma once

#include "engine/base/color.hpp"
#include "game/frames/frame_set.hpp"

// How a body's pictures are placed: with their feet on its ground point, and at its size.
namespace qf {

// Where a picture is drawn, in its body's own space. `offset` is the picture's centre, and is scaled with it.
struct BodyPlace {
    Vec2 position{0, 0}, offset{0, 0}, scale{1, 1};
    bool flip = false;  // faces left

    Transform transform() const { return {{scale.x, 0}, {0, scale.y}, position}; }
};

// Places the feet `lift` below the place's own position, which stays the pivot of turns and flips.
void align_root(BodyPlace& place, const FrameSet* set, float lift);

// Creatures of the roster are stretched upwards and may hover. Returns false and changes nothing if the art
// is placed differently.
bool place_roster_sprite(BodyPlace& place, const FrameSet* set, float actor_scale);

// Scales large bodies until the part that touches the ground is as wide as the body. Returns false and
// changes nothing for others.
bool place_boss_sprite(BodyPlace& place, const FrameSet* set, float radius);

// The top of the idle picture; health bars and names float above it.
float idle_frame_top(const BodyPlace& place, const FrameSet& set);

// The colour in which a body of this art is drawn: that of its species, unless the art keeps its own.
Color visual_tint(const FrameSet* set, Color species);

}
