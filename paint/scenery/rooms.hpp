#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <string>
#include <vector>

namespace qf::paint {

// The insides of houses: walls and floors to be laid piece by piece, furniture, rugs, and what hangs on back
// walls.
struct RoomPiece {
    std::string name;
    std::function<Painting()> paint;
};
std::vector<RoomPiece> room_pieces();

}
