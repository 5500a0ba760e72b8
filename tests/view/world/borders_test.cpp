#include "view/world/borders.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(Borders, countries_mix_only_near_their_border) {
    Chunk west, east;
    west.key = {4, 7}, east.key = {5, 7};
    west.biome = Biome::gloamfen, east.biome = Biome::palecrown_peaks;
    for (std::size_t i = 0; i < 9; ++i) {
        west.countries[i] = i % 3 == 2 ? east.biome : west.biome;
        east.countries[i] = i % 3 == 0 ? west.biome : east.biome;
    }
    int strangers = 0, turns = 0;
    Vec2 middle = Vec2(east.key * chunk_size) + Vec2(0, chunk_size / 2);
    for (int y = -500; y < 500; y += 20) {
        Biome before = west.biome;
        for (int x = -1000; x < 1000; x += 20) {
            const Chunk& home = x < 0 ? west : east;
            Biome here = country_at(home, middle + Vec2(x, y));
            EXPECT_TRUE(here == home.biome || std::abs(x) <= 470) << x;
            strangers += here != home.biome, turns += here != before;
            before = here;
        }
    }
    EXPECT_GT(strangers, 50) << "the border winds";
    EXPECT_GT(turns, 50 + 25) << "the border isn't a straight line";
}

TEST(Borders, a_tree_is_replaced_by_one_of_the_neighbouring_country) {
    EXPECT_EQ(tree_of(Biome::palecrown_peaks, PropKind::tree_a, Biome::everbloom_wilds), PropKind::tree_b);
    EXPECT_EQ(tree_of(Biome::gloamfen, PropKind::tree_b, Biome::everbloom_wilds), PropKind::lake_willow);
    EXPECT_EQ(tree_of(Biome::gloamfen, PropKind::rock, Biome::everbloom_wilds), PropKind::rock);
}

}
