#pragma once

#include "engine/base/color.hpp"
#include "game/frames/frame_set.hpp"

// How a body's pictures are laid on the body: with their feet on its ground point, as large as it is.
namespace qf {

// Where a picture is drawn, in its body's own space. The
// picture's middle lies at `offset`, which is scaled with it.
struct BodyPlace {
    Vec2 position{0, 0}, offset{0, 0}, scale{1, 1};
    bool flip = false;  // faces left

    Transform transform() const { return {{scale.x, 0}, {0, scale.y}, position}; }
};

// The feet stand `lift` below the place's own position, which stays the pivot of turns and flips.
void align_root(BodyPlace& place, const FrameSet* set, float lift);

// Creatures of the roster stretch upwards and may hover. False,
// and nothing changed, for art that is placed otherwise.
bool place_roster_sprite(BodyPlace& place, const FrameSet* set, float actor_scale);

// Large bodies are scaled until what touches the ground is as
// wide as the body. False, and nothing changed, for others.
bool place_boss_sprite(BodyPlace& place, const FrameSet* set, float radius);

// The top of the art while it stands idle; bars and names float above it.
float idle_frame_top(const BodyPlace& place, const FrameSet& set);

// The colour that a body of this art is drawn with: its species', unless the art keeps its own.
Color visual_tint(const FrameSet* set, Color species);

}
