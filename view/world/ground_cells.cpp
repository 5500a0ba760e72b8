#include "view/world/ground_cells.hpp"

#include "engine/base/hash.hpp"

namespace qf {

int pick_variant(Vec2i tile) {
    double slow = std::clamp((macro_noise(tile.x, tile.y, 131) - 0.5) * 1.9 + 0.5, 0.0, 1.0);
    double jitter = (chance_at(tile.x, tile.y, 91) - 0.5) * 1.6;
    return std::clamp(static_cast<int>(slow * 3.999 + jitter), 0, ground_art::variants - 1);
}

std::optional<int> transition_column(const Corner4& corner) {
    const Tile tiles[] = {ground_type(corner.upper_left), ground_type(corner.upper_right),
                          ground_type(corner.lower_left), ground_type(corner.lower_right)};
    unsigned bits = 0;
    for (Tile tile : tiles) bits |= ground_art::bit_of(tile);
    int pair = ground_art::transition_pair_by_bits(bits);
    if (pair < 0) return std::nullopt;
    int mask = 0;
    for (int i = 0; i < 4; ++i)
        if (tiles[i] == ground_art::transition_pairs[static_cast<std::size_t>(pair)].over) mask |= 1 << i;
    return pair * ground_art::corner_masks + mask;
}

}
