#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <string>
#include <vector>

namespace qf::paint {

// The pieces from which keeps, temples and dungeons are built. Whoever builds with them counts on their
// sizes, so these pictures keep their clear borders.
struct Landmark {
    std::string name;
    int width, height;
    std::function<void(Painting&)> paint;  // counts from the upper left corner
};
const std::vector<Landmark>& landmarks();

}
