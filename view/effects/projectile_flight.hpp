#pragma once

#include "engine/canvas/canvas.hpp"
#include "view/effects/worn_attack.hpp"

namespace qf {
class Stage;
}

// Draws shots: a painted head of their material with a wake that grows out of the hand, and orange brackets
// around hostile ones.
namespace qf::projectile_flight {

constexpr int frames = 6;

// Where a hostile shot is drawn: it leaves the mouth or the hand of its shooter, and has come down to its
// real path a tenth of a second later.
Vec2 seen_at(const Stage& stage, const ShotLook& shot, Vec2 at);
int animation_frame(Tone tone, float age);
bool shines(const ShotLook& shot);  // magic does; steel, stone and swarms have no light
// `whole` is false where few effects are wanted, or another wake is drawn behind the shot.
void draw(Canvas& canvas, const ShotLook& shot, Vec2 at, bool whole = true);
// The wake behind the shots of a hunter who wears an ornament for them.
void draw_worn_wake(Canvas& canvas, const ShotLook& shot, Vec2 at, const WornAttack& worn);

}
