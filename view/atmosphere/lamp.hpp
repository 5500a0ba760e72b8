#pragma once

#include "engine/canvas/canvas.hpp"

namespace qf {

// A light in one frame: a spell, a burning crater, a lamp as it flickers just then. If it `casts`, rocks and
// walls block it.
struct Light : View::Light {
    bool casts = false;
    bool lasts = false;  // a lamp, which the lights of a fight can't displace
};

// A lasting light: a lamp, a window, a glowing mushroom, a camp fire.
struct Lamp {
    Vec2 place{0, 0};
    float radius = 30, strength = 0.8f;
    float flicker = 0.3f, rate = 2.4f;  // how far its strength swings, and how fast
    Color tint{0.45f, 0.95f, 1.0f};

    // `effects` says how lively the player wants the world, 0 to 1.
    Light at(double clock_s, float effects) const;
};

}
