#pragma once

#include "game/content/ground_art.hpp"
#include "paint/toolbox/image.hpp"

#include <array>

namespace qf::paint {

// Paints the open ground: for each material a surface of 128 x 128 pixels that repeats seamlessly, cut into
// two atlases. The game only reads the surfaces, and computes the transitions between them by itself.
class TerrainBaker {
public:
    TerrainBaker();

    const Image& surface(Tile material) const { return surfaces_[static_cast<std::size_t>(material)]; }
    Image surfaces() const;
    Image transitions() const;  // cells shifted half a tile to the right and down, where four tiles meet

private:
    std::array<Image, 5> surfaces_;  // by material; water has cells of its own
};

}
