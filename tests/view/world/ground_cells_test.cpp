#include "view/world/ground_cells.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(GroundArtTest, surfaces_continue_across_the_origin) {
    for (auto [x, y, phase] :
         {std::array{-1, -1, 63}, {8, 0, 0}, {0, 8, 0}, {-9, 3, 31}, {-2, 0, 6}, {1, 0, 1}})
        EXPECT_EQ(ground_art::phase(x, y), phase) << x << ", " << y;
}

TEST(TransitionTest, only_two_kinds_of_open_ground_blend) {
    constexpr Tile water = Tile::water, grass = Tile::grass, forest = Tile::forest, rock = Tile::rock,
                   road = Tile::road;
    struct Case {
        Corner4 corner;
        std::optional<int> column;
    };
    const Case cases[] = {
        {{grass, grass, forest, forest}, 0 * 16 + 12},
        {{forest, forest, grass, water}, 0 * 16 + 3},  // water lies on grass
        {{road, rock, rock, rock}, 5 * 16 + 1},
        {{grass, rock, grass, grass}, 1 * 16 + 2},
        {{grass, water, water, grass}, std::nullopt},
        {{grass, forest, rock, grass}, std::nullopt},
        {{forest, forest, forest, forest}, std::nullopt},
        {{grass, Tile::keep_floor, grass, grass}, std::nullopt},
    };
    for (const Case& one : cases) EXPECT_EQ(transition_column(one.corner), one.column) << (&one - cases);
}

TEST(VariantTest, neighbouring_walls_mostly_have_the_same_variant) {
    std::array<int, ground_art::variants> seen{};
    int alike = 0;
    for (int y = -100; y < 100; ++y)
        for (int x = -100; x < 100; ++x) {
            int variant = pick_variant({x, y});
            ASSERT_TRUE(variant >= 0 && variant < ground_art::variants);
            ++seen[static_cast<std::size_t>(variant)];
            alike += variant == pick_variant({x + 1, y});
        }
    for (int count : seen) EXPECT_GT(count, 1000);
    EXPECT_GT(alike, 40000 * 2 / 5);  // chance alone would give a quarter
}

}
