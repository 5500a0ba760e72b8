#include "game/world/dungeon_world.hpp"
#include "screens/hud/hunter_marks.hpp"
#include "screens/hud/map_marks.hpp"
#include "screens/hud/map_window.hpp"
#include "screens/hud/quest_lines.hpp"
#include "tests/screens/screen_test.hpp"

namespace qf {
namespace {

struct MapMarksTest : ScreenTest {
    HunterSheet hunter;
    Intent intent;
    Stage stage;
    World world;
    PlayerInput hands{input.actions, hunter, intent};
    HunterMarks marks{{hunter, hands, session, keys, world}};
    HudContext shown{hunter, session, keys, hands, marks, stage, world};

    ~MapMarksTest() override { settings() = {}; }
};

TEST(Map, distant_marks_are_shown_at_the_edge) {
    constexpr float size = 96;  // marks stay 12 pixels away from the edge
    struct Case {
        Vec2 target, hunter, at;
    };
    for (const Case& each : {Case{{50, 40}, {48, 48}, {50, 40}}, Case{{300, 48}, {48, 48}, {84, 48}},
                             Case{{-40, -40}, {48, 48}, {12, 12}}, Case{{48, 900}, {48, 95}, {48, 84}},
                             Case{{156, 84}, {48, 48}, {84, 60}}})
        EXPECT_EQ(edge_point(each.target, each.hunter, size), each.at)
            << each.target.x << ", " << each.target.y;
}

TEST(Map, moves_by_whole_chunks_and_shows_all_of_a_dungeon) {
    World wilds;
    MapWindow map(wilds);
    map.follow({10, 10});
    EXPECT_EQ(map.share_at({512, 512}), Vec2(0.5f));
    map.follow({1000, 10});
    EXPECT_EQ(map.share_at({512, 512}), Vec2(0.5f));
    map.follow({1030, 10});
    EXPECT_EQ(map.share_at({1536, 512}), Vec2(0.5f));

    DungeonWorld dungeon(DungeonLayout::max_stages);
    MapWindow rooms(dungeon);
    for (int stage = 0; stage < DungeonLayout::max_stages; ++stage) {
        rooms.follow(dungeon.dungeon_room_anchor(stage));  // the map doesn't move
        const Vec2 at = rooms.share_at(dungeon.dungeon_room_anchor(0));
        EXPECT_TRUE(at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1) << stage;
    }
}

// Shelters are part of the land, which a guest's machine has, too.
TEST_F(MapMarksTest, shelters_are_shown_if_enabled) {
    auto chunk = std::make_unique<Chunk>();
    chunk->trail_center = {20, 30};
    world.add(std::move(chunk));
    for (bool wanted : {true, false}) {
        settings().display.hunt_refuges = wanted;
        EXPECT_EQ(collect_map_marks(shown, false, [](Vec2) { return true; }).refuges.size(),
                  wanted ? 1u : 0u);
    }
}

TEST(Quests, show_their_progress) {
    TestFolder folder;
    Session session;
    session.login("Mira", {.class_id = "core.class.reaver"});
    HunterState& hunter = session.change();
    EXPECT_TRUE(quest_lines(session, "", false).empty());
    hunter.kills = 1;
    EXPECT_TRUE(quest_lines(session, "", true).empty());
    EXPECT_EQ(quest_lines(session, "", false).at(0), lang::t("field_eagle_offer"));

    const HuntContract& contract = *contracts::current_contract(hunter);
    hunter.kills = 20;
    hunter.contracts.contract_start_kills = 17;
    const std::string patrol = quest_lines(session, "", true).at(0);
    EXPECT_NE(patrol.find(lang::t("hunt_quest_patrol", 3, contract.kills)), std::string::npos) << patrol;
    EXPECT_EQ(quest_lines(session, "As promised", true).at(0), "As promised");
}

TEST(Quests, count_only_the_skills_that_they_require) {
    TestFolder folder;
    Session session;
    session.login(
        "Mira", {.class_id = "core.class.reaver", .starter = {"rv_gash", "rv_bull_rush", "rv_sunder_armor"}});
    HunterState& hunter = session.change();
    hunter.contracts.contract_claims = {"core.contract.first_steps"};
    hunter.contracts.contract_start_kills = 0;
    ASSERT_EQ(contracts::contract_equipped(hunter), 3);
    EXPECT_TRUE(quest_lines(session, "", true).at(0).ends_with(lang::t("hunt_quest_skills", 2, 2)));
}

}
}
