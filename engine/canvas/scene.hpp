#pragma once

#include "engine/bench/bench.hpp"
#include "engine/canvas/renderer.hpp"

#include <functional>
#include <optional>
#include <span>
#include <string>

namespace qf::bench {

// Something that the workbench can take a picture of: workbench shot NAME. Registered like a Command:
//
//     static const bench::Scene gallery{"gallery", [](Canvas& canvas, const Arguments&) { ... }};
struct Scene {
    std::string name;
    std::function<void(Canvas&, const Arguments&)> draw;
    Scene(std::string name, std::function<void(Canvas&, const Arguments&)> draw);
};

std::span<const Scene* const> scenes();  // by name

// The usual ground, the lines between what stands on it, and the words below.
constexpr Color ground(0x3c4a3a), line(0x2c372b), pale(0xd8d2c4);

// The median time that a drawing costs before the graphics card has it. Needs an Offscreen.
double recording_milliseconds(const std::function<void(Canvas&)>& draw);

// What --size, --canvas and --enlarged ask for, alike in every command. Nothing when a size is none.
std::optional<Stretch> stretch_of(const Arguments& arguments);

}
