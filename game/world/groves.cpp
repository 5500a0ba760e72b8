#include "game/world/groves.hpp"

#include "game/world/worldgen/arithmetic.hpp"

namespace qf {

// Groves are half a screen wide, their clearings a few steps.
Grove grove_at(Vec2 place) {
    constexpr int grove = 5, glade = 4;  // 32 and 16 tiles
    auto hills = [at = tile_of(place)](std::uint32_t salt, int scale) {
        return worldgen::turned_noise(worldgen::mix(salt), at, scale);
    };
    return {hills(5601, grove), hills(5602, grove), hills(5603, glade), hills(5604, glade)};
}

}
