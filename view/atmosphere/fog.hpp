#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"

#include <optional>

namespace qf {

// Banks of mist that drift over the countries, each in its own colour and as thick as it is there.
class Fog {
public:
    // Painted small: nothing in it is sharp. `place` is the view as land.glsl counts.
    void draw(Canvas& canvas, const View& view, const Rect& place, float night);
    Program& program() { return program_; }

    float weather = 1;       // how much of a country's mist it leaves
    Color tint{1, 1, 1, 0};  // alpha: how far it hides the country's own colour
    float effects = 0.5f;    // how lively the player wants the world, 0 to 1

private:
    Program program_{"fog"};
    std::optional<RenderTarget> veil_;
};

}
