#include "game/land/map_picture.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(MapPicture, shows_water_and_land_and_ends_with_the_world) {
    WorldChunkRecord chunk;
    chunk.biome = Biome::everbloom_wilds;
    for (std::size_t i = 0; i < chunk_area; ++i)
        chunk.tiles[i] = i % chunk_side < chunk_side / 2 ? Tile::grass : Tile::water;
    auto only_the_first = [&](Vec2i key) { return key == Vec2i{0, 0} ? &chunk : nullptr; };

    for (double scale : {0.5, 2.0, 8.0}) {
        int side = static_cast<int>(2 * chunk_side / scale);  // half of the picture is outside the chunk
        MapPicture map = paint_map(only_the_first, {0, 0}, {side, side}, scale);
        ASSERT_EQ(map.pixels.size(), static_cast<std::size_t>(side * side));
        auto at = [&](int eighths) {
            return map.pixels[static_cast<std::size_t>(side / 4 * side + side * eighths / 8)];
        };
        EXPECT_GT(at(1).g, at(1).b) << "grass at scale " << scale;
        EXPECT_GT(at(3).b, at(3).g) << "water at scale " << scale;
    }
}
