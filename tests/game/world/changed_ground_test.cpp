/*
 * Digs craters, tramples plants, ruins houses and opens rifts in small hand-made worlds, then asks
 * where one can walk, swim or leap. A world takes over its chunks through add but keeps such
 * changes apart from them, so a chunk that is removed and added again shows the same craters,
 * ruins and water. Guests don't repeat the host's actions but take over its snapshots. Most water
 * tests share one lake at the east edge of chunk 0, 0 and one impact just beyond that edge, so
 * water has to cross from chunk to chunk.
 */
#include "game/land/minimap_block.hpp"
#include "game/world/world.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

// Hands the chunk over to the caller. Houses, a biome or other tiles must be set before add takes
// it away.
std::unique_ptr<Chunk> all_of(Tile tile, Vec2i key) {
    auto chunk = std::make_unique<Chunk>();
    chunk->key = key;
    chunk->tiles.fill(tile);
    return chunk;
}

}

TEST(ChangedGround, craters_remove_rock_until_newer_ones_replace_them) {
    World world;
    world.add(all_of(Tile::rock, {0, 0}));
    world.add(all_of(Tile::rock, {-1, 0}));
    // The two chunks meet at x 0 and this crater spans x -104 to 88, so one impact has to dig in
    // both.
    EXPECT_TRUE(world.apply_meteor_impact({{-8, 168}, 96}));
    EXPECT_TRUE(world.apply_meteor_impact({{40, 168}, 96}));
    EXPECT_FALSE(world.apply_meteor_impact({{40, 168}, 96})) << "the same message again";
    EXPECT_TRUE(world.apply_meteor_impact({{40, 168}, 128})) << "it grows";
    EXPECT_TRUE(world.is_walkable({-40, 168}) && world.is_walkable({-8, 168}));
    // This point is 90 from the centre, well inside the radius of 128, so the cleared floor is
    // smaller than the disk.
    EXPECT_FALSE(world.is_walkable({130, 168})) << "a rim of rock remains";
    EXPECT_EQ(world.chunk({0, 0})->map_block[index_in_chunk(tile_of({40, 168}))], broken_rock_on_map);

    // These 95 craters lie elsewhere and push out the oldest one, around -8. The point at -40 was
    // 32 from its centre and is 80 from the crater at 40, which doesn't clear that far. The point
    // at -8 is only 48 from the crater at 40 and stays open.
    for (float i = 0; i < 95; ++i) world.apply_meteor_impact({{280 + i, 376}, 24});
    EXPECT_FALSE(world.is_walkable({-40, 168}));
    EXPECT_TRUE(world.is_walkable({-8, 168}));

    // The tiles are copied, because the chunk itself is gone after remove.
    const Tiles before = world.chunk({-1, 0})->ground;
    world.remove({-1, 0});
    EXPECT_FALSE(world.is_walkable({-8, 168}));
    world.add(all_of(Tile::rock, {-1, 0}));
    EXPECT_EQ(world.chunk({-1, 0})->ground, before) << "it is the same after reloading";
}

TEST(ChangedGround, craters_and_trampling_remove_plants) {
    World world;
    // The impact below has its centre at 100, 100 and radius 18. The tree is exactly 18 away and
    // falls, while the next one, 19 away, stands. The last rock lies in the very centre but isn't
    // loose, so it stays as well.
    const Prop loose{.kind = PropKind::rock, .loose = true, .foot = {110, 100}},
        tree{.kind = PropKind::tree_a, .foot = {118, 100}},
        next{.kind = PropKind::tree_a, .foot = {119, 100}},
        trampled{.kind = PropKind::bush, .foot = {300, 100}},
        lifted{.kind = PropKind::rock, .loose = true, .foot = {400, 100}},
        mushroom{.kind = PropKind::glowshroom, .foot = {100, 104}},
        grown_in{.kind = PropKind::rock, .foot = {100, 100}};
    world.apply_meteor_impact({{100, 100}, 18});
    world.sync_trampled(std::array{tile_of(trampled.foot)});
    world.lift_terrain_rock(lifted.foot);
    for (const Prop& prop : {loose, tree, mushroom, trampled, lifted})
        EXPECT_FALSE(world.stands(prop)) << prop.foot.x;
    for (const Prop& prop : {next, grown_in}) EXPECT_TRUE(world.stands(prop)) << prop.foot.x;

    std::vector<Vec2i> thousand;
    // 1024 other tiles are enough to push the bush's tile, 18, 6, out of the memory of trampled
    // ground. Row 60 is far from the props, so no other answer changes.
    for (int x = 0; x < 1024; ++x) thousand.emplace_back(x, 60);
    world.sync_trampled(thousand);
    EXPECT_TRUE(world.stands(trampled)) << "the oldest grows again";
}

TEST(ChangedGround, guests_see_the_progress_of_a_rebuilt_house) {
    World host, guest;
    const HousePlan house(HouseFront{HouseKind::wayhouse, {500, 500}});
    // Both worlds need the same house, because a ruin is known only by the key of its house.
    for (World* world : {&host, &guest}) {
        auto chunk = all_of(Tile::grass, {0, 0});
        chunk->houses.push_back(house);
        world->add(std::move(chunk));
    }
    host.apply_house_ruin(house.key);
    // Progress travels in whole seconds: 22.5 on the host arrives as 22.
    for (double built : {0.0, 22.5}) {
        host.work_on_house(house.key, built);
        guest.follow(host.changed_land());
        EXPECT_EQ(guest.ruined_houses(), (ShelterRuins{{house.key, std::floor(built)}}));
    }
    ChangedLand nonsense = host.changed_land();
    // A guest must not take over work beyond the time a rebuild needs, or it would hold a ruin
    // that is already complete.
    nonsense.ruins[0].work = 1000;
    guest.follow(nonsense);
    EXPECT_LT(guest.ruined_houses().at(house.key), World::rebuild_s);
    host.restore_house(house.key);
    // A restored house is missing from the host's ruins, and following them makes it stand again
    // on the guest.
    guest.follow(host.changed_land());
    EXPECT_TRUE(guest.house_at({500, 480}));
}

// --- water ---

TEST(CraterBasin, water_settles_and_none_is_lost) {
    // The numbers are ground and water. Digging lowers the second cell from 100 to 50, so the 250
    // of water settle at a level of 150: 150 above the ground of 0 and 100 above the ground of 50.
    // The blocked cell takes none.
    CraterWater basin({3, 1}, {{0, 250}, {100, 0}, {.blocked = true}});
    EXPECT_EQ(basin.dig({1, 0}, 1, 50), 1);
    EXPECT_TRUE(basin.settle(32));
    const std::vector<BasinCell> settled{{0, 150}, {50, 100}, {.blocked = true}};
    EXPECT_TRUE(std::ranges::equal(basin.cells(), settled));
}

// The water covers columns 50 to 63 and rows 20 to 40, which is x 800 to 1024 and y 320 to 656. It
// ends exactly at the border to chunk 1, 0.
static std::unique_ptr<Chunk> lake() {
    auto chunk = all_of(Tile::grass, {0, 0});
    for (int y = 20; y < 41; ++y)
        for (int x = 50; x < 64; ++x) chunk->tiles[index_in_chunk({x, y})] = Tile::water;
    return chunk;
}

TEST(ChangedGround, hunters_can_leave_deep_water_beside_a_house) {
    World world;
    world.add(lake());
    auto shore = all_of(Tile::grass, {1, 0});
    // The centre is 56 east of the border, so a radius of 128 reaches 72 into the lake's chunk.
    const Vec2 middle(1024 + 56, 30 * 16 + 8);
    shore->houses.emplace_back(HouseFront{HouseKind::wayhouse, middle + Vec2(60, -20)});
    world.add(std::move(shore));
    world.apply_meteor_impact({middle, 128});

    int deep = 0;
    for (float y = -120; y < 120; y += 8)
        for (float x = -120; x < 120; x += 8) {
            const Vec2 at = middle + Vec2(x, y);
            // Only deep places close to the house but outside it count, since walls and water
            // together could enclose a body there.
            if (!world.is_crater_swimming(at) || !world.near_house(at) || world.house_at(at)) continue;
            ++deep;
            bool gets_away = false;
            // slide_walkable returns its start when nothing moves, so a different result in one of
            // four directions is a way out.
            for (Vec2 step : {Vec2(2, 0), Vec2(-2, 0), Vec2(0, 2), Vec2(0, -2)})
                gets_away |= world.slide_walkable(at, at + step) != at;
            EXPECT_TRUE(gets_away) << x << ", " << y;
        }
    // Without this count the test would also pass if the crater held no deep water at all.
    EXPECT_GT(deep, 5);
}

TEST(ChangedGround, water_flows_over_the_place_of_a_collapsed_house) {
    World world;
    // add takes the chunk away, so reloading needs a new one. The house has the same place both
    // times, which lets the world find its ruin again.
    const auto shore = [] {
        auto chunk = all_of(Tile::grass, {1, 0});
        chunk->houses.emplace_back(HouseFront{HouseKind::wayhouse, {1140, 468}});
        return chunk;
    };
    world.add(lake());
    world.add(shore());
    world.apply_meteor_impact({{1080, 488}, 128});
    // 17 by 17 samples, 16 apart, cover the whole crater from 952 to 1208 and from 360 to 616.
    // Their order is fixed, so two lists can be compared directly.
    const auto depths = [&] {
        std::vector<int> all;
        for (float y = 360; y < 620; y += 16)
            for (float x = 950; x < 1210; x += 16) all.push_back(world.crater_water_depth_mm({x, y}));
        return all;
    };
    const std::vector<int> around_it = depths();
    world.apply_house_ruin(world.chunk({1, 0})->houses[0].key);
    const std::vector<int> over_it = depths();
    EXPECT_NE(over_it, around_it);
    world.remove({1, 0});
    world.add(shore());
    EXPECT_EQ(depths(), over_it) << "it is the same after reloading";
}

TEST(ChangedGround, a_lake_flows_into_a_crater_beside_it) {
    World world;
    world.add(lake());
    world.add(all_of(Tile::grass, {1, 0}));
    const Vec2 middle(1024 + 56, 30 * 16 + 8);
    ASSERT_TRUE(world.apply_meteor_impact({middle, 128}));

    // The samples are tile centres from x 1032 eastwards; the fourth is the middle of the crater,
    // 1080.
    const auto depths = [&] {
        std::vector<int> row;
        for (int x = 0; x < 20; ++x)
            row.push_back(world.crater_water_depth_mm({1024 + 8 + 16 * x, middle.y}));
        return row;
    };
    const std::vector<int> filled = depths();
    EXPECT_GT(world.crater_water_depth_mm(middle), crater_water::shallow_mm);
    EXPECT_TRUE(world.is_crater_swimming(middle));
    EXPECT_FALSE(world.is_walkable(middle));
    // Deep water isn't walkable, yet a step that begins in it is allowed. Otherwise a body caught
    // by a new crater would be stuck.
    EXPECT_EQ(world.slide_walkable(middle, middle + Vec2(2, 0)), middle + Vec2(2, 0))
        << "bodies can leave it";
    // Takes the westernmost sample that is wet but shallow. Its index times 16 leads back to its x
    // below.
    const auto bank = std::ranges::find_if(filled, [](int mm) { return mm >= 12 && mm <= 260; });
    ASSERT_NE(bank, filled.end());
    const Vec2 on_bank(1024 + 8 + 16 * (bank - filled.begin()), middle.y);
    EXPECT_TRUE(world.is_walkable(on_bank)) << "the water there is shallow";
    EXPECT_EQ(world.slide_walkable(on_bank, middle), on_bank) << "but not into the deep";
    EXPECT_TRUE(world.is_walkable({1024 + 300, middle.y}));

    world.remove({0, 0});
    EXPECT_LT(world.crater_water_depth_mm(middle), visible_mm) << "no lake, no water";
    world.add(lake());
    EXPECT_EQ(depths(), filled);
    // A repeated impact must not dig deeper or pour in more water.
    EXPECT_FALSE(world.apply_meteor_impact({middle, 128}));
    EXPECT_EQ(depths(), filled);
}

TEST(ChangedGround, lava_does_not_flow_into_craters) {
    World world;
    for (int x = 0; x < 2; ++x) {
        auto chunk = x == 0 ? lake() : all_of(Tile::grass, {1, 0});
        // Tiles and impact are those of the test above; the biome alone keeps the crater dry.
        chunk->biome = Biome::cinderwastes;
        world.add(std::move(chunk));
    }
    const Vec2 middle(1024 + 56, 30 * 16 + 8);
    ASSERT_TRUE(world.apply_meteor_impact({middle, 128}));
    EXPECT_TRUE(world.is_walkable(middle));
}

TEST(ChangedGround, water_stays_in_many_overlapping_craters) {
    World world;
    world.add(lake());
    world.add(all_of(Tile::grass, {1, 0}));
    const Vec2 middle(1024 + 56, 30 * 16 + 8);
    // The centres move by an eighth, from 0 to 7.375, so these are 60 different craters instead of
    // one repeated.
    for (float i = 0; i < 60; ++i) world.apply_meteor_impact({middle + Vec2(i / 8, 0), 128});
    EXPECT_TRUE(world.is_crater_swimming(middle)) << world.crater_water_depth_mm(middle);
}

// --- rifts ---

TEST(ChangedGround, a_rift_stops_walkers_but_not_leaps) {
    World world({5000, 5000});
    world.add(all_of(Tile::grass, {0, 0}));
    const CraterDisk impact{{500, 500}, 80};
    world.apply_meteor_impact(impact);
    const auto rift = world.place_for_rift(impact, {1, 0}, {});
    ASSERT_TRUE(rift);
    // The rift lies along x and is 60 long and 14 wide: x 470 to 530, y 493 to 507. The points
    // above and below it are 6 from its edges.
    EXPECT_EQ(*rift, (SpellRift{500, 500, 60, 0}));
    world.open_rift(*rift);

    const Vec2 above(500, 487), below(500, 513);
    EXPECT_TRUE(world.is_walkable(above) && world.is_walkable(below) && !world.is_walkable({500, 500}));
    EXPECT_EQ(world.slide_walkable(above, below), above);
    // The target is just below the rift, but the straight way enters it at x 530, where y is still
    // about 506.86. So the x part is dropped and the y part is kept.
    EXPECT_EQ(world.slide_walkable({530.1f, 506.8f}, {529.2f, 507.3f}), Vec2(530.1f, 507.3f))
        << "around its tip";
    EXPECT_TRUE(world.air_path_clear(above, below));
    EXPECT_TRUE(world.is_walkable({538, 500})) << "there is a way around its end";
    // A leap lands 6 beyond the far edge, well within the reach of 64. Facing away from the rift
    // gives no landing.
    EXPECT_EQ(world.rift_vault_landing(above, {0, 1}, 64), below);
    EXPECT_FALSE(world.rift_vault_landing(above, {0, -1}, 64));

    const Vec2 everywhere[]{{500, 560}, {500, 440}, {560, 500}, {440, 500}};
    EXPECT_FALSE(world.place_for_rift(impact, {1, 0}, everywhere)) << "not where one is open already";

    World guest;
    guest.add(all_of(Tile::grass, {0, 0}));
    guest.sync_spell_rifts(world.spell_rift_snapshot());
    EXPECT_FALSE(guest.is_walkable({500, 500}));
    // Six rifts can be open at once. These are 40 apart and far from the first, so only their
    // number can close it.
    for (float i = 0; i < 6; ++i) world.open_rift({100, 100 + 40 * i, 50, 0});
    EXPECT_TRUE(world.is_walkable({500, 500})) << "the seventh closes the first";
}

TEST(ChangedGround, no_rift_opens_below_a_house_that_stands_or_will_be_rebuilt) {
    for (const auto& [kind, is_rebuilt] :
         {std::pair(HouseKind::wayhouse, true), {HouseKind::shelter, false}}) {
        World world({5000, 5000});
        auto chunk = all_of(Tile::grass, {0, 0});
        chunk->houses.emplace_back(HouseFront{kind, {500, 520}});
        // The key is copied now, because the chunk is moved into the world on the next line.
        const Vec2i house = chunk->houses[0].key;
        world.add(std::move(chunk));
        const CraterDisk impact{{500, 500}, 50};
        EXPECT_FALSE(world.place_for_rift(impact, {1, 0}, {}));
        world.apply_house_ruin(house);
        // A ruined shelter frees its ground, but a wayhouse keeps its place even as a ruin.
        EXPECT_EQ(world.place_for_rift(impact, {1, 0}, {}).has_value(), !is_rebuilt);
    }
}
