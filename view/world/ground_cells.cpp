#include "view/world/ground_cells.hpp"

#include "engine/base/hash.hpp"

namespace qf {

int _pick_variant(Vec2i tile) {
    double slow = std::clamp((macro_noise(tile.x, tile.y, 131) - 0.5) * 1.9 + 0.5, 0.0, 1.0);
    double jitter = (_speck(tile.x, tile.y, 91) - 0.5) * 1.6;
    return std::clamp(static_cast<int>(slow * 3.999 + jitter), 0, GroundArt::variants - 1);
}

std::optional<int> transition_column(const Corner4& corner) {
    const Tile tiles[] = {_ground_type(corner.upper_left), _ground_type(corner.upper_right),
                          _ground_type(corner.lower_left), _ground_type(corner.lower_right)};
    unsigned bits = 0;
    for (Tile tile : tiles) bits |= GroundArt::bit_of(tile);
    int pair = GroundArt::transition_pair_by_bits(bits);
    if (pair < 0) return std::nullopt;
    int mask = 0;
    for (int i = 0; i < 4; ++i)
        if (tiles[i] == GroundArt::transition_pairs[static_cast<std::size_t>(pair)].over) mask |= 1 << i;
    return pair * GroundArt::corner_masks + mask;
}

}
