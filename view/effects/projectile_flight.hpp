#pragma once

#include "engine/canvas/canvas.hpp"
#include "view/effects/worn_attack.hpp"

namespace qf {
class Stage;
}

// What flies: a painted head of its material with a wake that grows out of the hand, and orange brackets
// around whatever is hostile.
namespace qf::projectile_flight {

constexpr int frames = 6;

// Where a hostile one is seen: it leaves the mouth or the hand of whoever sent it, and has come down to its
// way a tenth of a second later.
Vec2 seen_at(const Stage& stage, const ShotLook& shot, Vec2 at);
int animation_frame(Tone tone, float age);
bool shines(const ShotLook& shot);  // magic does; steel, stone and swarms have no light
// Without its whole wake, where few effects are wanted or another wake is drawn behind it.
void draw(Canvas& canvas, const ShotLook& shot, Vec2 at, bool whole = true);
// Behind the shots of a hunter whose strikes wear something.
void draw_worn_wake(Canvas& canvas, const ShotLook& shot, Vec2 at, const WornAttack& worn);

}
