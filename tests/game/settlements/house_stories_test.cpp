#include "game/settlements/house_stories.hpp"

#include <gtest/gtest.h>

#include <set>

namespace qf {

// Many houses stand on even squares only.
TEST(HouseStories, all_are_told_by_houses_in_a_row) {
    HouseStories kind;
    kind.stories.resize(6);
    std::set<const HouseStory*> told;
    for (int x = 0; x < 60; x += 2) told.insert(&kind.of({x, 0}));
    EXPECT_EQ(told.size(), 6u);
}

}
