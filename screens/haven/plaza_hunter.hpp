#pragma once

#include "game/session/session.hpp"
#include "game/stage/looks.hpp"
#include "screens/haven/plaza_walk.hpp"

namespace qf {

class Canvas;

// Hunters are seen smaller there than in the wilds. With the courtyard's program in force.
void draw_in_courtyard(Canvas& canvas, const HunterLook& look, Vec2 feet, double time_s);

// The one who plays, as they walk the courtyard in what they wear.
class PlazaHunter {
public:
    PlazaWalk walk;

    void step(const Session& session, Vec2 keys, float seconds);
    void draw(Canvas& canvas, double time_s) const { draw_in_courtyard(canvas, look_, walk.at, time_s); }

private:
    HunterLook look_;
    std::optional<std::uint64_t> shown_revision_;  // the revision that is worn
};

}
