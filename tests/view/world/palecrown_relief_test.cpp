/*
 * Bakes relief for a small piece of land and checks where it rises. Land holds the obstacles, and
 * each test bakes them under a biome of its choice and then reads single texels. Rock may gain
 * height, while open ground and walls must stay flat.
 */
#include "view/world/palecrown_relief.hpp"

#include <gtest/gtest.h>

namespace qf {

namespace {

constexpr TileRect area{-64, 0, 128, 128};  // four chunks

// A block of rock in the first chunk, with a wall to the right of it.
struct Land {
    std::vector<DistanceField::Obstacle> obstacles =
        std::vector<DistanceField::Obstacle>(128 * 128, DistanceField::open);
    Land() {
        fill({10, 10, 44, 44}, DistanceField::rock);
        fill({54, 10, 2, 44}, DistanceField::wall);
    }
    void fill(const TileRect& tiles, DistanceField::Obstacle obstacle) {
        // Tiles count from the corner of the area here, not from the world's origin, in rows of
        // 128.
        for (int y = tiles.y; y < tiles.bottom(); ++y)
            for (int x = tiles.x; x < tiles.right(); ++x)
                obstacles[static_cast<std::size_t>(y * 128 + x)] = obstacle;
    }
    ReliefField under(Biome biome) const {
        return PalecrownRelief::bake(area, obstacles, {{{-1, 0}, biome}, {{0, 0}, biome}});
    }
};

// The result points into the field, so the field must outlive it. A temporary field lasts to the
// end of the full expression, which is enough for a single check.
const ReliefField::Texel& texel(const ReliefField& field, int x, int y) {
    return field.texels[static_cast<std::size_t>(y * 128 + x)];
}

}

TEST(PalecrownRelief, rises_only_in_high_countries) {
    const Land land;
    // Both conditions are needed for relief: rock in a low country gives no texels, and neither
    // does open ground in a high one.
    EXPECT_TRUE(land.under(Biome::gloamfen).texels.empty());
    EXPECT_TRUE(PalecrownRelief::bake(area, std::vector(128 * 128, DistanceField::open),
                                      {{{-1, 0}, Biome::palecrown_peaks}})
                    .texels.empty());
    EXPECT_LT(texel(land.under(Biome::palecrown_peaks), 30, 30).weathering, 128);
    EXPECT_GE(texel(land.under(Biome::thunderbreak_ridge), 30, 30).weathering, 128);
}

TEST(PalecrownRelief, never_covers_walkable_ground) {
    const Land land;
    const ReliefField field = land.under(Biome::palecrown_peaks);
    EXPECT_GT(texel(field, 30, 30).strength, 0.9f * 255);
    EXPECT_GT(texel(field, 30, 30).height, texel(field, 30, 53).height);
    for (int y = 0; y < 128; ++y)
        for (int x = 0; x < 128; ++x) {
            const auto obstacle = land.obstacles[static_cast<std::size_t>(y * 128 + x)];
            const ReliefField::Texel& here = texel(field, x, y);
            if (obstacle == DistanceField::rock) continue;
            ASSERT_EQ(here.height, 0) << x << ' ' << y;
            // Open ground next to rock may carry a faint trace, up to 91 of 255 or about 36
            // percent, but a wall may carry none.
            ASSERT_LE(here.strength, obstacle == DistanceField::wall ? 0 : 91) << x << ' ' << y;
        }
    // at() takes world tiles: column 30 of the field is tile -34, since the area begins at -64.
    // One tile further left than the area gives an empty texel.
    EXPECT_EQ(field.at({area.x + 30, 30}), texel(field, 30, 30));
    EXPECT_EQ(field.at({area.x - 1, 30}), ReliefField::Texel());
}

}
