#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/stage.hpp"

namespace qf {

// The sign of what a hunter has just cast, over where they stood. Shown only if there are several hunters.
class CastSignatures {
public:
    explicit CastSignatures(Stage& stage);

    void step(float seconds);
    void draw(Canvas& canvas) const;  // in the world

private:
    struct Sign {
        BodyId who = 0;
        Vec2 at{0, 0};
        std::string style;
        float left_s = 0;
    };
    std::vector<Sign> signs_;  // one for each hunter
    Connection connection_;
};

}
