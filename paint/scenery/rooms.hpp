#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <string>
#include <vector>

namespace qf::paint {

// The interiors of houses: walls and floors that are put together piece by piece, furniture, rugs, and what
// hangs on back walls.
struct RoomPiece {
    std::string name;
    std::function<Painting()> paint;
};
std::vector<RoomPiece> room_pieces();

}
