#include "view/world/dungeon_art.hpp"

#include <gtest/gtest.h>
#include "game/world/dungeon_world.hpp"

namespace qf {

// Two lamps stand at every door; the other lights of a room depend on the lair.
TEST(DungeonArtTest, every_lair_has_its_own_lamps) {
    struct Case {
        int stages;
        std::string_view site;
        std::size_t lamps;
    };
    for (const Case& lair : {Case{1, "", 7}, Case{5, "", 35}, Case{3, DungeonLayout::tomb, 21},
                             Case{2, DungeonLayout::cave, 14}}) {
        DungeonWorld world(lair.stages, lair.site);
        DungeonArt art(world);
        EXPECT_EQ(art.lamps().size(), lair.lamps) << lair.site;
        for (const Lamp& lamp : art.lamps())
            EXPECT_TRUE(pixels_of(world.layout().bounds()).contains(lamp.place));
    }
}

}
