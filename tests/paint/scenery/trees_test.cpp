/*
 * Turns painted trees into text, one character per pixel, and counts the distinct results in sets
 * to compare the variants of each kind in each biome.
 */
#include "paint/scenery/trees.hpp"

#include <gtest/gtest.h>

#include <set>

using namespace qf;
using namespace qf::paint;

// The game picks a variant by chance, so all variants of a tree must have the same roots.
TEST(Trees, share_only_their_roots) {
    constexpr int rows = 4;
    for (int biome = 0; biome < biome_count; ++biome)
        for (PropKind kind :
             {PropKind::tree_a, PropKind::tree_b, PropKind::dead_tree, PropKind::lake_willow}) {
            std::set<std::string> roots, silhouettes;
            for (int variant = 0; variant < 5; ++variant) {
                Painting painting = tree(static_cast<Biome>(biome), kind, variant);
                std::string pixels;
                // Rows are added from the bottom up, so the text begins with the roots.
                for (int y = painting.to().y - 1; y >= painting.from().y; --y) {
                    for (int x = painting.from().x; x < painting.to().x; ++x)
                        pixels += painting.solid(x, y) ? '#' : '.';
                    // This is y == -2: with a bottom row of 1, the text then holds rows 1, 0, -1
                    // and -2.
                    if (y == 1 - rows + 1) roots.insert(pixels);
                }
                silhouettes.insert(pixels);
            }
            EXPECT_EQ(roots.size(), 1u) << biome << " " << words<PropKind>[static_cast<std::size_t>(kind)];
            EXPECT_EQ(silhouettes.size(), 5u);
        }
}
