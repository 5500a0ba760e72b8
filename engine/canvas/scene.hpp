#pragma once

#include "engine/bench/bench.hpp"
#include "engine/canvas/canvas.hpp"

#include <functional>
#include <string>

namespace qf::bench {

// Something that the workbench can take a picture of: workbench shot NAME. Registered like a Command.
struct Scene {
    std::string name;
    std::function<void(Canvas&, const Arguments&)> draw;
    Scene(std::string name, std::function<void(Canvas&, const Arguments&)> draw);
};

}
