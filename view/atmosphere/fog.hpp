#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"

#include <optional>

namespace qf {

// Banks of mist that drift over the countries, each in the colour and density of its country.
class Fog {
public:
    // Painted at a low resolution, since nothing in it is sharp. `place` is the view in the units of
    // land.glsl.
    void draw(Canvas& canvas, const View& view, const Rect& place, float night);
    Program& program() { return program_; }

    float weather = 1;       // share of a country's mist that the weather leaves
    Color tint{1, 1, 1, 0};  // alpha: how far it hides the country's own colour
    float effects = 0.5f;    // how lively the player wants the world, 0 to 1

private:
    Program program_{"fog"};
    std::optional<RenderTarget> veil_;
};

}
