#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/happenings.hpp"
#include "game/stage/stage.hpp"

namespace qf {

// A winged jewel with the new level that rises over a hunter.
class AscensionCrest {
public:
    explicit AscensionCrest(Stage& stage);

    void step(float seconds);
    void draw(Canvas& canvas, float step_fraction) const;  // in the world

private:
    struct Shown {
        LevelCrest told;
        float age = 0;
    };
    static void draw(Canvas& canvas, const Shown& crest);

    Stage& stage_;
    std::vector<Shown> shown_;  // one for each hunter
    Connection connection_;
};

}
