/*
 * Groups craters into basins by overlap and drops disks that lie wholly inside others.
 */
#include "game/world/crater_basins.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(CraterBasins, consist_of_overlapping_craters) {
    // The first two are 30 apart and don't meet; the third, listed last, joins them.
    const std::vector<CraterDisk> chain{{{0, 0}, 10}, {{30, 0}, 10}, {{15, 0}, 10}};
    EXPECT_EQ(connected_basins(chain).size(), 1u);
    // A distance of exactly 20, the sum of the radii, doesn't connect.
    const std::vector<CraterDisk> touching{{{0, 0}, 10}, {{20, 0}, 10}};
    EXPECT_EQ(connected_basins(touching).size(), 2u);
    const std::vector<CraterDisk> same{{{0, 0}, 60}, {{0, 0}, 40}};
    EXPECT_EQ(connected_basins(same), (std::vector<CraterBasin>{{{{0, 0}, 60}}}));

    // The pairs are 169 apart at their nearest, more than 72 + 74.
    const std::vector<CraterDisk> four{{{111, 4}, 74}, {{-157, -18}, 86}, {{128, 15}, 38}, {{-58, -4}, 72}};
    const std::vector<CraterBasin> basins = connected_basins(four);
    ASSERT_EQ(basins.size(), 2u);
    EXPECT_EQ(surface_disks(basins[0]), (CraterBasin{{{-157, -18}, 86}, {{-58, -4}, 72}}));
    EXPECT_EQ(surface_disks(basins[1]), (CraterBasin{{{111, 4}, 74}}))
        << "the smaller one is inside the larger one";
}
