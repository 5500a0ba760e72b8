#pragma once

#include "game/session/session.hpp"
#include "game/stage/looks.hpp"
#include "screens/haven/plaza_walk.hpp"

namespace qf {

class Canvas;

// The one who plays, as they walk the courtyard in what they wear.
class PlazaHunter {
public:
    PlazaWalk walk;

    void step(const Session& session, Vec2 keys, float seconds);
    void draw(Canvas& canvas) const;

private:
    void dress(const Session& session);
    HunterLook look_;
    std::optional<std::uint64_t> dressed_;  // the revision that is worn
};

}
