/*
 * Checks which species a seeded roster offers to a country, which of them lead the packs of a
 * territory, how strong creatures spawn and how large swarms may grow. Rosters picks the species
 * by biome and level or by territory, and the ground species of a territory go straight into the
 * pack functions, so that the choice is tested together with its use. Rosters and Rng start from
 * fixed seeds, so a failure repeats. The level and swarm functions are called directly and
 * compared with tables of expected numbers.
 */
#include "game/population/rosters.hpp"
#include "game/content/hunt_biomes.hpp"

#include "game/career/biomes.hpp"
#include "game/content/bestiary_catalog.hpp"
#include "game/creatures/creature.hpp"
#include "game/population/creature_levels.hpp"
#include "game/population/squads.hpp"
#include "game/population/wilds.hpp"

#include <gtest/gtest.h>

#include <set>

namespace qf {
namespace {

std::vector<Species> all_of(const BiomeRoster& roster) {
    std::vector<Species> all = roster.ground;
    all.insert(all.end(), roster.casters.begin(), roster.casters.end());
    return all;
}

// A Species points at its row in the catalog, so an address inside the table of normal entries
// identifies an ordinary one. A copy of a row would not be recognised.
bool is_ordinary(Species species) {
    const auto rows = bestiary_catalog::entries(bestiary_catalog::Kind::normal);
    return species >= rows.data() && species < rows.data() + rows.size();
}

TEST(Rosters, a_country_has_species_for_every_way_to_fight) {
    for (std::uint32_t seed : {1u, 77u, 4000000000u})
        for (int level : {1, 20, 60})
            for (int i = 0; i < biome_count; ++i) {
                const auto biome = static_cast<Biome>(i);
                SCOPED_TRACE(testing::Message() << seed << " " << level << " " << word_of(biome));
                // Two rosters with the same seed must list the same species in the same order for
                // a biome and level.
                Rosters rosters(seed), again(seed);
                const auto& elements = biomes::profile(biome).elements;
                const std::vector<Species> all = all_of(rosters.of(biome, level));
                EXPECT_EQ(all, all_of(again.of(biome, level)));
                std::set<std::string> ids, kinds;
                for (Species species : all) {
                    ids.insert(species->id);
                    kinds.insert(species->archetype);
                    // Species from outside the normal table count towards the ids, archetypes and
                    // totals below, but they need not match the country's elements or the level of
                    // its bundle.
                    if (!is_ordinary(species)) continue;
                    EXPECT_NE(std::ranges::find(elements, species->element), elements.end()) << species->id;
                    // The encounter bundle takes precedence; the plain bundle counts only where it
                    // is empty.
                    EXPECT_LE(
                        biomes::bundle_level(species->encounter_bundle.empty() ? species->bundle
                                                                               : species->encounter_bundle),
                        level);
                }
                // An id that was listed twice would make the set smaller than the list.
                EXPECT_EQ(ids.size(), all.size());
                EXPECT_GE(all.size(), 6u);
                EXPECT_LE(all.size(), 11u);
                for (std::string_view kind : {"stalker", "lunger", "brute", "wisp"})
                    EXPECT_TRUE(kinds.contains(std::string(kind))) << kind;
            }
}

TEST(Rosters, each_territory_belongs_to_one_clan) {
    Rosters rosters(7);
    std::set<Species> leads;
    for (int x = 0; x < 12; ++x) {
        const BiomeRoster here = rosters.of_territory(Biome::gloamfen, {x, 3}, 30);
        ASSERT_EQ(here.ground.size(), 2u);
        EXPECT_NE(roster_family(*here.ground[0]), roster_family(*here.ground[1]));
        EXPECT_EQ(here.casters.size(), 1u);
        leads.insert(here.ground[0]);
        Rng rng(static_cast<std::uint64_t>(x));
        int led_by_the_first = 0;
        for (int i = 0; i < 500; ++i)
            led_by_the_first += frontier_pack_species(here.ground, rng) == here.ground[0];
        // The first ground species should lead about 82 packs in 100, which is 410 of 500. Each x
        // seeds its own Rng, so the count does not vary between runs.
        EXPECT_NEAR(led_by_the_first, 410, 40);
        EXPECT_EQ(pack_stray_pool(here.ground, here.ground[0]), std::vector{here.ground[1]});
    }
    EXPECT_GT(leads.size(), 2u);
    // A territory is 1024 units wide and centred on the origin, with its lower edge included: -512
    // and 511 belong to 0, 512 begins territory 1 and -513 falls into -1.
    for (auto [at, territory] : std::initializer_list<std::pair<Vec2, Vec2i>>{
             {{511, 511}, {0, 0}}, {{-512, -512}, {0, 0}}, {{512, 0}, {1, 0}}, {{-513, 0}, {-1, 0}}})
        EXPECT_EQ(territory_of(at), territory);
}

// Some signature species of far countries are stronger while the hunter's level is low.
TEST(Rosters, species_captured_early_are_equally_strong_companions) {
    int fiercer = 0;
    for (int biome = 0; biome < biome_count; ++biome) {
        const std::vector<CreatureEntry>& species =
            biomes::profile(static_cast<Biome>(biome)).signature_species;
        for (const CreatureEntry& early : species)
            for (const CreatureEntry& late : species) {
                // Skips an entry paired with itself and every reversed pair, so two versions of a
                // species are compared once, the one with the lower minimum level first.
                if (early.id != late.id || early.min_level >= late.min_level) continue;
                ++fiercer;
                Stage stage;
                const auto caught = [&](const CreatureEntry& entry) {
                    return stage.add(SpawnSpec{.species = &entry}.make()).capture_profile();
                };
                const CaptureProfile one = caught(early), other = caught(late);
                EXPECT_NEAR(one.base_damage / other.base_damage, 1, 0.01) << early.id;
                EXPECT_NEAR(one.base_hp / other.base_hp, 1, 0.01) << early.id;
            }
    }
    // Without at least one such pair, the comparisons above would not have run at all.
    EXPECT_GT(fiercer, 0);
}

TEST(CreatureLevels, a_country_has_its_minimum_level_away_from_the_start) {
    CreatureEntry grown;
    grown.min_level = 20;
    EXPECT_EQ(hunt_spawn_level({0, 0}, Biome::vesper_marches, {}, 1), 1);
    // The species' own minimum level of 20 wins over the 3 that is passed in, even at the start.
    EXPECT_EQ(hunt_spawn_level({0, 0}, Biome::everbloom_wilds, grown, 3), 20);
    EXPECT_EQ(hunt_spawn_level({5000, 0}, Biome::everbloom_wilds, {}, 3), 3);
    EXPECT_EQ(hunt_spawn_level({5000, 0}, Biome::vesper_marches, {}, 50), 50);
    // The level varies from place to place: forty spots, 16 units apart, must between them show
    // each level from 8 to 12 and no other.
    std::set<int> levels;
    for (int tile = 0; tile < 40; ++tile)
        levels.insert(hunt_spawn_level({5000 + 16 * tile, 0}, Biome::vesper_marches, {}, 1));
    EXPECT_EQ(levels, (std::set{8, 9, 10, 11, 12}));
}

TEST(Squads, grow_with_the_hunters_progress_and_the_danger) {
    struct Case {
        double progress;
        int danger, ceiling, near, squad;
    };
    // The squad limit depends on progress alone and equals 3 + 4 * progress in these rows, so 0.5
    // gives 5. Danger still matters for the ceiling: at no progress, going from 0 to 10 raises it
    // from 5 to 8.
    for (const Case& c : {Case{0, 0, 5, 8, 3}, Case{0, 10, 8, 11, 3}, Case{0.25, 3, 24, 30, 4},
                          Case{0.5, 10, 84, 103, 5}, Case{0.75, 0, 146, 184, 6}, Case{1, 10, 256, 320, 7}}) {
        EXPECT_EQ(swarm_size_ceiling(c.danger, c.progress), c.ceiling) << c.progress << " " << c.danger;
        EXPECT_EQ(swarm_near_limit(c.danger, c.progress), c.near) << c.progress << " " << c.danger;
        EXPECT_EQ(swarm_squad_limit(c.progress), c.squad);
    }
}

}
}
