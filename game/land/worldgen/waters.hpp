#pragma once

#include "game/land/worldgen/atlas.hpp"

namespace qf::worldgen {

// The depth of every tile below rivers, lakes and seas.
class Waters {
public:
    explicit Waters(Atlas& atlas) : atlas_(atlas) {}

    void survey(Vec2i chunk);  // for the 3 by 3 chunks whose tiles are needed next

    // Sixteenths of a tile to the nearest shore, positive in the water. `bend` makes shores uneven.
    int depth(Vec2i tile, Vec2i warped, int bend);
    static constexpr int dry = -1000;

private:
    int coast(Vec2i tile);
    int gorge(Vec2i tile, int bend) const;

    Atlas& atlas_;
    std::vector<Reach> reaches_;
    std::vector<Lake> lakes_, bays_;  // of lakes, of seas
};

}
