#include "game/content/tiles.hpp"

#include <gtest/gtest.h>

namespace qf {

// Loops over all tiles around such a place must end, too.
TEST(Tiles, far_places_keep_their_sign) {
    for (float far : {-1e30f, 1e30f}) {
        const Vec2i tile = tile_of({far, far}), chunk = chunk_of({far, far});
        EXPECT_EQ(tile.x < 0, far < 0) << far;
        EXPECT_EQ((chunk.x * chunk_size) < 0, far < 0) << far;
    }
}

}
