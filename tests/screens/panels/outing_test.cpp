#include "screens/panels/outing.hpp"

#include "game/content/endgame_drops.hpp"
#include "game/content/progression.hpp"
#include "game/items/named_gear.hpp"
#include "tests/game/session/folder.hpp"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

using namespace qf;

TEST(Outing, names_the_next_goals_of_experienced_hunters) {
    const TestFolder folder;
    Session session;
    session.login("Mira");
    auto promises = [&] { return fmt::format("{}", fmt::join(nearly_reached(session), "\n")); };
    auto names = [&](const std::string& goal) { return promises().find(goal) != std::string::npos; };
    HunterState& hunter = session.change();
    hunter.hunt_annals.counts[AnnalsEvent::defeat]["*"] = 900;
    EXPECT_TRUE(names("Title \"Lantern of the Haven\": 900 of 1000")) << promises();

    hunter.level = 70;
    hunter.skills.mastery.kills = progression::kills_between_levels(60, 70) + 5;
    EXPECT_TRUE(names("Level 71: 40 more to fell")) << promises();
    hunter.level = 100;
    hunter.skills.mastery.kills = progression::kills_between_levels(60, 100) + 30;
    EXPECT_TRUE(names("Prestige 1: 70 more to fell")) << promises();

    EXPECT_FALSE(names("pieces"));
    hunter.items.stash = {items::make_fixed_gear("core.item.letter_opener", "", 60)};
    EXPECT_TRUE(names("Postman's: 1 of 3 pieces. More with Weathervane")) << promises();

    // Contracts come first, then more prizes from their bosses, then the great ones, sorted by level.
    EXPECT_TRUE(names("What the Ebb Uncovers")) << promises();
    for (const EndgameDrop& contract : endgame_drops::all())
        hunter.biomes.endgame_contracts[contract.id] = "claimed";
    EXPECT_TRUE(names("Ebbglass Cuirass, Inlaid (Saltglass Basin)")) << promises();
    hunter.items.stash.push_back(
        items::roll_prestige(endgame_drops::all()[0], "core.creature.ebbmaw", 60, 0));
    EXPECT_TRUE(names("Rookwatch Circuit (Thunderbreak Ridge)")) << promises();
    EXPECT_TRUE(names("Still out there: Shadow Wyrm (Gloamfen)")) << promises();
    hunter.biomes.myths = {{"core.creature.shadow_wyrm", 1}, {"core.creature.vesper_ferrier", 1}};
    EXPECT_TRUE(names("Still out there: The Long Noon (Eclipse Cliffs)")) << promises();
    EXPECT_EQ(nearly_reached(session).size(), 5u) << promises();
}

TEST(Outing, summarises_a_hunt_unless_it_was_undone) {
    const TestFolder folder;
    Session session;
    session.login("Mira");
    session.change().kills = 10;
    const Outing outing(session);
    EXPECT_EQ(outing.summary(session), "");

    session.change().kills = 17;
    session.change().gold -= 5;
    const std::string told = outing.summary(session);
    EXPECT_TRUE(told.starts_with("Felled: 7  ·  Gold: -5\n")) << told;

    session.change().level = 60;
    EXPECT_NE(outing.summary(session).find("on your Regions page: What the Ebb Uncovers"), std::string::npos);

    session.change().kills = 9;  // as if an older copy of the hunter had been restored
    EXPECT_EQ(outing.summary(session), "");
}
