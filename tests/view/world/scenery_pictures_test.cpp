/*
 * Gathers house fronts from a handwritten list and from two settlement records, then asks for the
 * intact and the ruined picture of each in every country and look. A texture of 0 counts as
 * missing.
 */
#include "view/world/scenery_pictures.hpp"
#include "game/land/settle.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(SceneryPicturesTest, every_house_is_painted_in_the_way_of_its_country) {
    std::vector<HouseFront> all{{.kind = HouseKind::shelter},
                                {.kind = HouseKind::trail_lodge},
                                {.kind = HouseKind::trail_lodge, .mirrored = true},
                                {.kind = HouseKind::trail_cottage},
                                {.kind = HouseKind::trail_cottage, .mirrored = true}};
    for (const auto& some : {houses_of(MarketHamletRecord()), houses_of(FrontierTownRecord()),
                             houses_of(FrontierTownRecord{.mirror = -1})})
        all.insert(all.end(), some.begin(), some.end());
    // The reference must not be const, because the innermost loop counts with the house's own
    // look. It starts again at 0 for each country.
    for (HouseFront& house : all)
        for (int country = 0; country < biome_count; ++country)
            for (house.look = 0; house.look < house_looks; ++house.look) {
                EXPECT_NE(house_picture(house, static_cast<Biome>(country)).texture, 0);
                EXPECT_NE(ruin_picture(house, static_cast<Biome>(country)).texture, 0);
            }
}

}
