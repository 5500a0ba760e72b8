#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "game/stage/looks.hpp"

// Draws a hunter with everything they wear, from their look alone. All of it hangs on the points that each
// frame of a body names, and moves with the clip and with `seconds`. No state is kept between two frames.
namespace qf {

// The state of everything that moves by itself.
struct WornMotion {
    double seconds = 0;  // of any running clock
    float effects = 1;   // how much of the glow is shown, 0 to 1
};

namespace dressed_hunter {

// Uses the program that the canvas has, so that a crowd of dressed hunters is one batch.
void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion);
// The same in two parts, for callers that draw the body once more between them.
void draw_with_back(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion);
void draw_front(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion);
// Only the body with cloth and armour, which is how hidden hunters shine through.
void draw_figure(Canvas& canvas, const HunterLook& look, Vec2 at, Color tint = {});
// A dark line around a light one, visible on any ground. `width` is that of the light one, in pixels of the
// world.
void draw_outline(Canvas& canvas, const HunterLook& look, Vec2 at, float width, Color light);
// A rival hunter, which is a creature in the rules.
void draw(Canvas& canvas, const CreatureLook& rival, Vec2 at, const WornMotion& motion);
void preload(const HunterLook& look);  // before they come into view
void preload(const CreatureLook& rival);

}

// Draws hunters on pages and in menus, where no world lights them: HunterFigure().draw(canvas,
// standing_hunter(worn), ...).
class HunterFigure {
public:
    void draw(Canvas& canvas, const HunterLook& look, Vec2 feet, float enlarged,
              const WornMotion& motion) const;

private:
    Program program_{"figure"};
};

}
