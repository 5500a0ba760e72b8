/*
 * Turns a chunk's tiles into map pixels: map_block looks each tile up in a table that map_colors
 * mixes from the biome's water and ground colors.
 */
#include "game/land/minimap_block.hpp"

#include "game/content/hunt_biomes.hpp"

#include <cmath>

namespace qf {

static std::uint32_t packed(const Color& color) {
    // Clamped before rounding, so that a channel stays within its byte: 1.2 would give 306 and
    // spill into the next one.
    auto byte = [](float channel) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
    };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | 0xff000000u;
}

MapColors map_colors(Biome biome) {
    const BiomeProfile& profile = biomes::profile(biome);
    Color dark_ground = profile.ground * Color(0.57f, 0.57f, 0.57f);
    // The order must match the values of Tile, since map_block uses them as indices.
    return {packed(Color(0x16303b).mixed(profile.water_deep, 0.62f)),
            packed(Color(0x2c4a33).mixed(dark_ground, 0.35f)),
            packed(Color(0x223a2b).mixed(dark_ground, 0.35f)),
            packed(Color(0x3a3f49).mixed(dark_ground, 0.35f)),
            packed(Color(0x9b744d)),
            packed(Color(0x825d54)),
            packed(Color(0x7661a0)),
            packed(Color(0x4c3446)),
            packed(Color(0x342744)),
            packed(Color(0xd89b60))};
}

MapBlock map_block(std::span<const Tile, chunk_area> tiles, Biome biome) {
    MapColors colors = map_colors(biome);
    MapBlock block;
    std::transform(tiles.begin(), tiles.end(), block.begin(),
                   [&](Tile tile) { return colors[static_cast<std::size_t>(tile)]; });
    return block;
}

}
