/*
 * Checks the layout and pixels of the two ground atlases against the plain material surfaces they
 * are cut from. The tests share one baked result and read single tiles out of an atlas by column
 * and row. Expected pixels are taken from the baker's own surfaces, so a change of art passes as
 * long as the arrangement stays the same.
 */
#include "paint/ground/terrain_baker.hpp"

#include <gtest/gtest.h>

namespace qf::paint {

using namespace ground_art;

class TerrainBakerTest : public testing::Test {
protected:
    // Baked on first use and then shared by the tests, which is possible because they only read
    // it.
    static const TerrainBaker& baker() {
        static const TerrainBaker baker;
        return baker;
    }
    static bool empty(const Image& cell) {
        return std::ranges::all_of(cell.pixels(), [](std::uint32_t pixel) { return pixel == Image::clear; });
    }
    // Column and row count tiles, not pixels.
    static Image cell(const Image& atlas, int column, int row) {
        return atlas.part(column * tile, row * tile, tile, tile);
    }
};

TEST_F(TerrainBakerTest, has_the_same_result_every_time) {
    // A freshly built baker must match the shared one, so baking may not depend on earlier runs.
    EXPECT_EQ(TerrainBaker().surfaces().pixels(), baker().surfaces().pixels());
}

TEST_F(TerrainBakerTest, surfaces_are_arranged_as_the_game_expects) {
    Image atlas = baker().surfaces();
    EXPECT_EQ(Vec2i(atlas.width(), atlas.height()), Vec2i(320, 1024));
    const Image& grass = baker().surface(Tile::grass);
    // phase(3, 2) gives the row whose tile starts at pixel (48, 32) of the grass surface.
    EXPECT_EQ(cell(atlas, 4, phase(3, 2)).pixels(), grass.part(48, 32, tile, tile).pixels());
    EXPECT_EQ(cell(atlas, 4 * 3 + 2, 0).pixels(), cell(atlas, 4 * 3, 26).pixels());
    EXPECT_FALSE(empty(cell(atlas, 3, 0)));
    EXPECT_TRUE(empty(cell(atlas, 3, 1)));
    EXPECT_TRUE(empty(cell(atlas, 5, 1)));
}

// A seam would show as pixels that differ more across the edge than inside.
TEST_F(TerrainBakerTest, surfaces_repeat_without_a_seam) {
    for (Tile material : {Tile::grass, Tile::forest, Tile::rock, Tile::road}) {
        const Image& surface = baker().surface(material);
        // Adds up the colour differences between two pixel columns over the full height.
        auto difference = [&](int x, int beside) {
            float sum = 0;
            for (int y = 0; y < surface_size; ++y) {
                Color a = surface.get(x, y), b = surface.get(beside, y);
                sum += std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
            }
            return sum;
        };
        float usual = 0;
        for (int x = 1; x < surface_size; ++x) usual += difference(x, x - 1) / (surface_size - 1);
        // The last and first columns meet when the surface repeats, so they may differ by at most
        // 1.5 times the mean of the inner neighbours.
        EXPECT_LT(difference(0, surface_size - 1), 1.5f * usual) << static_cast<int>(material);
    }
}

TEST_F(TerrainBakerTest, transitions_put_one_material_over_the_other) {
    Image atlas = baker().transitions();
    EXPECT_EQ(Vec2i(atlas.width(), atlas.height()), Vec2i(1536, 1024));
    for (int pair = 0; pair < 6; ++pair) {
        // Masks 0 and 15 stay empty, while mask 1 has the upper material in its upper left corner.
        EXPECT_TRUE(empty(cell(atlas, pair * corner_masks, 9)));
        EXPECT_TRUE(empty(cell(atlas, pair * corner_masks + 15, 9)));
        Image upper_left = cell(atlas, pair * corner_masks + 1, phase(2, 1));
        auto [over, under] = transition_pairs[static_cast<std::size_t>(pair)];
        // Both materials are read half a tile further on, hence the added 8: phase (2, 1) starts
        // at (2 * tile + 8, tile + 8).
        EXPECT_EQ(upper_left.packed(0, 0), baker().surface(over).packed(2 * tile + 8, tile + 8));
        for (auto [x, y] : {std::pair{15, 0}, {0, 15}, {15, 15}, {10, 10}})
            EXPECT_EQ(upper_left.packed(x, y), baker().surface(under).packed(2 * tile + 8 + x, tile + 8 + y));
    }
}

}
