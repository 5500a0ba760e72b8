#include "game/career/world_marks.hpp"

#include "engine/records/json.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

TEST(WorldMarks, a_ruin_is_rebuilt_step_by_step) {
    WorldMarks marks;
    world_marks::record_shelter_ruin(marks, 42, {-12, 40}, 0);
    world_marks::record_shelter_ruin(marks, 42, {-12, 40}, 17);
    EXPECT_EQ(recorded(marks.shelter_ruins, 42).at({-12, 40}), 17);
    EXPECT_FALSE(recorded(marks.shelter_ruins, 43).contains({-12, 40}));
    EXPECT_NE(to_json(marks).find(R"("shelter_ruins":{"42":{"-12,40":17}})"), std::string::npos);
    world_marks::record_shelter_ruin(marks, 42, {-12, 40}, -1);
    EXPECT_FALSE(recorded(marks.shelter_ruins, 42).contains({-12, 40}));
}

TEST(WorldMarks, only_the_latest_craters_and_trampled_tiles_are_kept) {
    WorldMarks marks;
    for (double x = 0; x <= 96; ++x) EXPECT_TRUE(world_marks::record_meteor_crater(marks, 1, {x, 0, 20}));
    const auto& craters = recorded(marks.meteor_craters, 1);
    EXPECT_EQ(craters.size(), 96u);
    EXPECT_EQ(craters.front()[0], 1) << "the oldest is gone";
    world_marks::record_meteor_crater(marks, 1, {1, 0, 512});
    world_marks::record_meteor_crater(marks, 1, {1, 0, 5});
    EXPECT_EQ(recorded(marks.meteor_craters, 1).front()[2], 512) << "it grows where it is";
    const MeteorCrater invalid[]{{0, 0, 0}, {0, 0, 512.5}, {16e6, 0, 9}, {NAN, 0, 9}};
    for (const MeteorCrater& crater : invalid)
        EXPECT_FALSE(world_marks::record_meteor_crater(marks, 1, crater)) << crater[0] << " " << crater[2];

    for (int x = 0; x < 1025; ++x) world_marks::record_trampled(marks, 1, std::array{Vec2i(x, 0)});
    EXPECT_EQ(recorded(marks.trampled, 1).size(), 1024u);
    EXPECT_EQ(recorded(marks.trampled, 1).front()[0], 1);
}

TEST(WorldMarks, found_places_are_never_forgotten) {
    WorldMarks marks;
    for (int x = 0; x < 20'000; ++x) world_marks::record_found(marks, 1, {x, 0});
    marks = from_json<WorldMarks>(to_json(marks));
    world_marks::sanitize(marks);
    EXPECT_EQ(recorded(marks.found_places, 1).front()[0], 0);
}

TEST(WorldMarks, invalid_marks_of_a_file_are_dropped) {
    auto marks = from_json<WorldMarks>(R"({"shelter_ruins": {"1": {"3,7": -5, "here": 2}, "2": 5},
        "meteor_craters": {"1": [[1, 2, 3], [1, 2], 7, ["a", 2, 3]]}, "trampled": [],
        "spell_rifts": {"1": [[0,0,50,0], [0,0,43.9,0], [1,0,50,1], [2,0,50,0], [3,0,50,0.5], [4,0,50,0],
                              [5,0,100,0], [6,0,100.1,0]]}})");
    world_marks::sanitize(marks);
    EXPECT_TRUE(recorded(marks.shelter_ruins, 1).contains({3, 7}));
    EXPECT_EQ(recorded(marks.shelter_ruins, 1).at({3, 7}), 0);
    EXPECT_EQ(recorded(marks.spell_rifts, 1).size(), 4u) << "of the last six";
    EXPECT_EQ(recorded(marks.meteor_craters, 1).front(), (MeteorCrater{1, 2, 3}));
    world_marks::record_spell_rifts(marks, 1, {});
    EXPECT_TRUE(recorded(marks.spell_rifts, 1).empty());
}

}
