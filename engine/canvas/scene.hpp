#pragma once

#include "engine/bench/bench.hpp"
#include "engine/canvas/renderer.hpp"

#include <functional>
#include <optional>
#include <span>
#include <string>

namespace qf::bench {

// Something that the workbench can take a picture of: `workbench shot NAME`. Registered like a Command:
//
//     static const bench::Scene gallery{"gallery", [](Canvas& canvas, const Arguments&) { ... }};
struct Scene {
    std::string name;
    std::function<void(Canvas&, const Arguments&)> draw;
    Scene(std::string name, std::function<void(Canvas&, const Arguments&)> draw);
};

std::span<const Scene* const> scenes();  // by name

// Where scenes take place whose ground doesn't matter. Hunts are as far from the origin, where a place that
// somebody forgot to set would look right.
constexpr Vec2 far_away(-7312, 4016);  // a corner of its tile

// Colours of the usual background, of lines on it, and of captions.
constexpr Color ground(0x3c4a3a), line(0x2c372b), pale(0xd8d2c4);

// The median time to record a frame, before the graphics card draws it. Needs an Offscreen.
double recording_milliseconds(const std::function<void(Canvas&)>& draw);

// The settings given by --size, --canvas and --enlarged, for all commands. Returns nothing if a size is
// invalid.
std::optional<Stretch> stretch_of(const Arguments& arguments);

}
