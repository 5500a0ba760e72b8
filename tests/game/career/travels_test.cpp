#include "game/career/travels.hpp"

#include "engine/records/json.hpp"
#include "engine/text/lang.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

TEST(Travels, the_atlas_records_each_chunk_and_the_latest_visit) {
    Travels travels;
    EXPECT_TRUE(travels::record_visit(travels, 7, {{0, 0}, Biome::gloamfen}));
    EXPECT_FALSE(travels::record_visit(travels, 7, {{0, 0}, Biome::cinderwastes})) << "still there";
    EXPECT_TRUE(travels::record_visit(travels, 7, {{-1, 0}, Biome::gloamfen}));
    EXPECT_TRUE(travels::record_visit(travels, 7, {{0, 0}, Biome::cinderwastes}));
    const HuntAtlasEntry& atlas = recorded(travels.hunt_atlas, 7);
    EXPECT_EQ(atlas.visited.size(), 2u);
    EXPECT_EQ(*atlas.biome_at({0, 0}), Biome::cinderwastes);
    EXPECT_EQ(to_json(atlas),
              R"({"last":"0,0","visited":{"-1,0":"core.biome.gloamfen","0,0":"core.biome.cinderwastes"}})");
    EXPECT_TRUE(recorded(travels.hunt_atlas, 8).visited.empty());
}

TEST(Travels, invalid_entries_of_a_file_are_dropped) {
    auto travels = from_json<Travels>(R"({
        "hunt_resume": {"seed": 3, "x": 1, "y": 2, "biomes": ["core.biome.gloamfen", "core.biome.atlantis"]},
        "hunt_atlas": {
            "042": {"last": "10,2", "visited": {"10,2": "core.biome.gloamfen", "9,2": "core.biome.gloamfen",
                                                "100001,0": "core.biome.gloamfen", "x": "core.biome.gloamfen"}},
            "1": {"last": "0,100001", "visited": {"0,100001": "core.biome.gloamfen"}},
            "4294967296": {"last": "0,0", "visited": {"0,0": "core.biome.gloamfen"}}}})");
    travels::sanitize(travels);
    EXPECT_TRUE(travels.hunt_resume.empty());
    ASSERT_EQ(travels.hunt_atlas.size(), 1u);
    EXPECT_EQ(recorded(travels.hunt_atlas, 42).visited.size(), 2u);
    EXPECT_TRUE(recorded(travels.hunt_atlas, 42).biome_at({9, 2})) << "in order, whatever the file's";
}

TEST(Waypoints, names_are_checked_and_unique) {
    WaypointEntry entry;
    EXPECT_EQ(waypoints::add(entry, "", {1, 2}, false), "");
    EXPECT_EQ(entry.pins[0].name, lang::t("hunt_waypoint_default_name", 1));
    struct Case {
        std::string_view label, answer;
    };
    const Case cases[]{
        {"  Água Funda ", ""},
        {"água funda", "hunt_waypoint_duplicate"},
        {"a\tb", "hunt_waypoint_invalid_name"},
        {"1234567890123456789012345", "hunt_waypoint_invalid_name"},
        {"123456789012345678901234", ""},
    };
    for (const Case& c : cases) EXPECT_EQ(waypoints::add(entry, c.label, {}, false), c.answer) << c.label;
    EXPECT_EQ(entry.pins[1].name, "Água Funda");
    EXPECT_EQ(waypoints::add(entry, "far", {2e8f, 0}, false), "hunt_waypoint_cannot_mark");
    while (entry.pins.size() < 12) waypoints::add(entry, "", {}, false);
    EXPECT_EQ(waypoints::add(entry, "one more", {}, false), "hunt_waypoint_full");
}

TEST(Waypoints, removing_others_keeps_the_tracked_one) {
    WaypointEntry entry;
    for (const char* name : {"a", "b", "c"}) waypoints::add(entry, name, {}, true);
    EXPECT_EQ(entry.target, 2);
    waypoints::remove(entry, 0);
    EXPECT_EQ(entry.target, 1);
    waypoints::remove(entry, 1);
    EXPECT_EQ(entry.target, waypoints::no_target);
    for (int nowhere : {1, -3, waypoints::spawn_target})
        EXPECT_EQ(waypoints::target(entry, nowhere), "hunt_waypoint_save_error") << nowhere;

    EXPECT_TRUE(waypoints::record_spawn(entry, {0, 0}, true));
    EXPECT_FALSE(waypoints::record_spawn(entry, {5, 5}, true));
    EXPECT_TRUE(waypoints::record_spawn(entry, {8, 9}, false));
    EXPECT_FALSE(waypoints::record_spawn(entry, {1, 1}, false)) << "the first real one stays";
    EXPECT_EQ(waypoints::target(entry, waypoints::spawn_target), "");
    waypoints::remove(entry, 0);
    EXPECT_EQ(waypoints::position(entry, entry.target), Vec2(8, 9));
}

TEST(Waypoints, invalid_pins_of_a_file_are_dropped) {
    std::string pins;
    for (int i = 0; i < 14; ++i)
        pins += (i ? "," : "") +
                std::string(i == 1 ? R"({"name": "nowhere", "x": 3})"
                                   : R"({"x": 1, "y": 2, "name": "p)" + std::to_string(i) + "\"}");
    auto entry =
        from_json<WaypointEntry>(R"({"target": 5, "spawn": {"x": 1e300, "y": 0}, "pins": [)" + pins + "]}");
    waypoints::sanitize(entry);
    EXPECT_EQ(entry.pins.size(), 11u);
    EXPECT_EQ(entry.target, 4);
    EXPECT_EQ(entry.pins[4].name, "p5");
    EXPECT_FALSE(entry.spawn);
    entry.target = 99;
    waypoints::sanitize(entry);
    EXPECT_EQ(entry.target, waypoints::no_target);
}

TEST(Waypoints, a_bearing_contains_distance_and_direction) {
    auto bearing = [](Vec2 to) { return waypoints::bearing({0, 0}, to * 16.0f, 16); };
    EXPECT_EQ(bearing({0.4f, 0}), lang::t("hunt_waypoint_here"));
    EXPECT_EQ(bearing({0.5f, 0}), "1 m east");
    EXPECT_EQ(bearing({0, 12}), "12 m south");
    EXPECT_EQ(bearing({-7, -7}), "10 m north-west");
    EXPECT_EQ(bearing({12, 5}), "13 m south-east");
    EXPECT_EQ(bearing({12, -4}), "13 m east");
}

}
