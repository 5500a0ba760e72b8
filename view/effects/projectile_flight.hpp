#pragma once

#include "engine/canvas/canvas.hpp"
#include "view/effects/worn_attack.hpp"

// What flies: a painted head of its material with a wake that grows out of the hand, and orange brackets
// around whatever is hostile.
namespace qf::ProjectileFlight {

constexpr int frames = 6;

int animation_frame(Tone tone, float age);
// Pixels that are cut from the back of its picture, of 35.
int tail_crop(const ShotLook& shot, bool detail);
void draw(Canvas& canvas, const ShotLook& shot, Vec2 at, bool detail = true);
// Behind the shots of a hunter whose strikes wear something.
void draw_worn_wake(Canvas& canvas, const ShotLook& shot, Vec2 at, const WornAttack& worn);

}
