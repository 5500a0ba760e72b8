#pragma once

#include "game/session/session.hpp"
#include "game/stage/looks.hpp"
#include "screens/haven/plaza_walk.hpp"
#include "view/bodies/own_hunter.hpp"

namespace qf {

class Canvas;

// Draws hunters smaller than in a hunt. The courtyard's program must be set. The player's own hunter shines
// through whatever hides them, as in a hunt; `own` is empty for all others.
void draw_in_courtyard(Canvas& canvas, const HunterLook& look, Vec2 feet, double time_s,
                       std::optional<own_hunter::Hidden> own = {});

// The player's hunter in the courtyard, in their own gear.
class PlazaHunter {
public:
    PlazaWalk walk;

    void step(const Session& session, Vec2 keys, float seconds);
    void draw(Canvas& canvas, double time_s) const;

private:
    HunterLook look_;
    std::optional<std::uint64_t> shown_revision_;  // the session's revision that the look shows
};

}
