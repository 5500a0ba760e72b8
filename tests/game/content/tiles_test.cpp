#include "game/content/tiles.hpp"

#include <gtest/gtest.h>

namespace qf {

// Loops over all tiles around such a place must end, too.
TEST(Tiles, places_that_no_world_has_stay_on_their_side_of_it) {
    for (float far : {-1e30f, 1e30f}) {
        const Vec2i tile = tile_of({far, far}), chunk = chunk_of({far, far});
        EXPECT_EQ(tile.x < 0, far < 0) << far;
        EXPECT_EQ((chunk.x * chunk_size) < 0, far < 0) << far;
    }
}

}
