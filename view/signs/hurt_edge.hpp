#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/stage.hpp"

namespace qf {

// The edge of the screen from which a hunter was struck glows red. Many blows add up to one glow: it rises
// and falls, and never flickers.
class HurtEdge {
public:
    HurtEdge(Stage& stage, BodyId watched);

    void step(float seconds);
    // An open panel hides some of the edges, so every blow is then shown on all sides.
    void draw(Canvas& canvas, bool has_open_panel) const;

private:
    std::array<float, 4> wanted_{}, shown_{};  // left, top, right, bottom
    Connection connection_;
};

}
