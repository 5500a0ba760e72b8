#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <string>
#include <vector>

namespace qf::paint {

// The pieces from which keeps, temples and dungeons are built. The code that places them relies on their
// sizes, so these pictures keep their transparent borders.
struct Landmark {
    std::string name;
    int width, height;
    std::function<void(Painting&)> paint;  // in coordinates relative to the upper left corner
};
const std::vector<Landmark>& landmarks();

}
