/*
 * Checks the ways a hunter's biomes open: by reaching a level, by counted events and by winning a
 * guarded gate. The functions write to the hunter, and the tests read the result back through the
 * pools, is_open and the journal. The time is passed in as a small number that differs between
 * calls, so a receipt shows which call wrote it.
 */
#include "game/career/biomes.hpp"

#include "game/career/hunter_state.hpp"

#include <gtest/gtest.h>

using namespace qf;
using namespace std::literals;

namespace {

constexpr std::string_view gate = "core.entrance.duduzivor_keep", captain = "core.creature.duduzivor_captain";

// The biome must be in the journal, as the search result is dereferenced at once. The reference
// points into the journal, so with a temporary one it may be used only within the same statement.
const BiomeJournalRow& row(const std::vector<BiomeJournalRow>& journal, std::string_view biome) {
    return *std::ranges::find_if(journal, [&](const BiomeJournalRow& row) { return row.biome->id == biome; });
}

bool holds(const std::vector<std::string>& pool, std::string_view biome) {
    return std::ranges::find(pool, biome) != pool.end();
}

TEST(Biomes, a_new_hunter_has_three_and_can_travel_to_far_regions) {
    const HunterState hunter;
    EXPECT_EQ(
        biomes::hunt_biome_pool(hunter),
        (std::vector{"core.biome.everbloom_wilds"s, "core.biome.gloamfen"s, "core.biome.vesper_marches"s}));
    const auto travel = biomes::hunt_travel_pool(hunter);
    // A region closed only by level can be travelled to, though it is missing from the hunt pool.
    EXPECT_TRUE(holds(travel, "core.biome.saltglass_basin"));
    EXPECT_FALSE(holds(travel, "core.biome.cinderwastes")) << "deeds open it too";
    // Passing false lifts the hunter's own locks, yet the keep behind the gate stays out.
    EXPECT_TRUE(holds(biomes::hunt_biome_pool(hunter, false), "core.biome.cinderwastes"))
        << "nobody is logged in";
    EXPECT_FALSE(holds(biomes::hunt_biome_pool(hunter, false), "core.biome.duduzivor_keep"));
}

TEST(Biomes, a_region_is_open_only_at_its_level) {
    HunterState hunter;
    hunter.level = 59;
    biomes::reach_level(hunter, 5);
    EXPECT_FALSE(holds(biomes::hunt_biome_pool(hunter), "core.biome.saltglass_basin"));
    EXPECT_EQ(row(biomes::hunt_biome_journal(hunter), "core.biome.saltglass_basin").progress,
              std::vector{59});
    hunter.level = 60;
    const auto opened = biomes::reach_level(hunter, 7);
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_EQ(opened[0]->id, "core.biome.saltglass_basin");
    EXPECT_EQ(row(biomes::hunt_biome_journal(hunter), opened[0]->id).receipt.at, 7);
    // Only newly opened regions are returned, so a repeated call has nothing to report.
    EXPECT_TRUE(biomes::reach_level(hunter, 8).empty());
    // The receipt alone does not keep a region open; the present level must still suffice.
    hunter.level = 59;
    EXPECT_FALSE(biomes::is_open(hunter, *opened[0]));
}

TEST(Biomes, only_events_that_a_rule_requires_are_counted) {
    HunterState hunter;
    auto kill = [&](std::string_view archetype) {
        return biomes::count_event(hunter, BiomeEvent::mob, {{"archetype", archetype}, {"elite", "false"}},
                                   3);
    };
    EXPECT_FALSE(kill("wisp").any);
    EXPECT_FALSE(biomes::count_event(hunter, BiomeEvent::mob, {}, 3).any);
    // Lungers and brutes share one count, while the wisp added nothing. These 29 and the next
    // brute make 30, which opens the region.
    for (int i = 0; i < 29; ++i) EXPECT_TRUE(kill(i % 2 ? "brute" : "lunger").opened.empty());
    const auto last = kill("brute");
    ASSERT_EQ(last.opened.size(), 1u);
    EXPECT_EQ(last.opened[0]->id, "core.biome.cinderwastes");
    EXPECT_FALSE(kill("brute").any) << "earned";

    // Level 10 neither reports the region again nor replaces the rule it was earned by.
    hunter.level = 10;
    EXPECT_TRUE(biomes::reach_level(hunter, 9).empty());
    EXPECT_EQ(hunter.biomes.unlocks["core.biome.cinderwastes"].rule, "core.achievement.stand_your_ground");
}

TEST(Biomes, a_guarded_gate_is_won_once_and_opens_both_places_behind_it) {
    HunterState hunter;
    const biomes::InteriorVictory warden{gate, "core.biome.duduzivor_keep", "core.creature.duduzivor_warden"};
    // Counting the entrance as an event does not win the gate, so the boss behind it cannot be
    // recorded yet.
    biomes::count_event(hunter, BiomeEvent::guarded_entrance, {{"entrance", gate}}, 1);
    EXPECT_FALSE(biomes::has_guarded_hunt_entrance(hunter, gate));
    EXPECT_FALSE(biomes::record_interior_boss(hunter, warden, 1));
    EXPECT_TRUE(biomes::record_entrance_victory(hunter, {"core.entrance.nowhere", captain}, 1).empty());
    EXPECT_EQ(biomes::record_entrance_victory(hunter, {gate, captain}, 2).size(), 2u);
    EXPECT_TRUE(biomes::record_entrance_victory(hunter, {gate, captain}, 3).empty());
    EXPECT_TRUE(biomes::record_interior_boss(hunter, warden, 4));
    EXPECT_FALSE(biomes::record_interior_boss(hunter, warden, 5));

    const auto journal = biomes::hunt_biome_journal(hunter);
    // Both places share the gate's receipt, but the boss belongs to the keep alone; a time of 0
    // means not beaten.
    EXPECT_EQ(row(journal, "core.biome.veilbone_temple").receipt.guardian, captain);
    EXPECT_EQ(row(journal, "core.biome.duduzivor_keep").interior_boss.at, 4);
    EXPECT_EQ(row(journal, "core.biome.veilbone_temple").interior_boss.at, 0);
}

}
