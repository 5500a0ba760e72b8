#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "game/stage/looks.hpp"

// A hunter with everything they wear, drawn from their look alone. All of it hangs on the points that each
// frame of a body names, moves with the clip and with `seconds`, and keeps nothing between two pictures.
namespace qf {

// How far all that moves by itself has come.
struct WornMotion {
    double seconds = 0;  // of any clock that runs
    float effects = 1;   // how much of what glows is shown, 0 to 1
};

namespace dressed_hunter {

// With the program in force, so that a crowd of dressed hunters is one batch.
void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion);
// The same in two parts, for whoever paints the body once more between them.
void draw_with_back(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion);
void draw_front(Canvas& canvas, const HunterLook& look, Vec2 at, const WornMotion& motion);
// The body with cloth and armour alone, as whoever is hidden shines through.
void draw_figure(Canvas& canvas, const HunterLook& look, Vec2 at, Color tint = {});
// A dark line around a light one, which stand out from any ground. `width` in pixels of the world: of the
// light one.
void draw_outline(Canvas& canvas, const HunterLook& look, Vec2 at, float width, Color light);
// A rival hunter, who is a creature to the rules.
void draw(Canvas& canvas, const CreatureLook& rival, Vec2 at, const WornMotion& motion);
void preload(const HunterLook& look);  // they will soon be seen
void preload(const CreatureLook& rival);

}

// For pages and menus, where no world lights them: HunterFigure().draw(canvas, standing_hunter(worn), ...).
class HunterFigure {
public:
    void draw(Canvas& canvas, const HunterLook& look, Vec2 feet, float enlarged,
              const WornMotion& motion) const;

private:
    Program program_{"figure"};
};

}
