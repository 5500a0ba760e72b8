/*
 * Asks worlds of a few chunks what is at a place and whether a body or shot gets through. Unloaded
 * ground counts as rock, and houses, foundations, gates and barriers are consulted before the
 * tiles below them. Gates can be switched while their chunk is absent, so their state belongs to
 * the world and not to the chunk. The dungeon tests then unlock one room after another and search
 * on foot from the entrance to see what has become reachable.
 */
#include "game/world/world.hpp"
#include "game/land/generated_world.hpp"
#include "game/land/prepare_chunk.hpp"
#include "game/world/dungeon_world.hpp"

#include <gtest/gtest.h>

#include <set>

using namespace qf;

namespace {

// A chunk of grass, to be changed before it is added.
std::unique_ptr<Chunk> meadow(Vec2i key) {
    auto chunk = std::make_unique<Chunk>();
    chunk->key = key;
    chunk->tiles.fill(Tile::grass);
    return chunk;
}

// The position counts from the chunk's own corner, not from the origin of the world.
void lay(Chunk& chunk, Vec2i local, Tile tile) { chunk.tiles[index_in_chunk(local)] = tile; }

std::unique_ptr<Chunk> generated(Vec2i key) {
    // Static, so the generator is built once, and later calls get the same ground from the same
    // seed.
    static GeneratedWorld source(42);
    return dress(*source.window(key, key), key, true);
}

}

TEST(Tiles, continue_west_and_north_of_the_origin) {
    struct Case {
        Vec2 point;
        Vec2i tile, chunk;
        std::size_t index;
    };
    // Division rounds down, not towards zero, so -1 is in tile -1. In its chunk that is column 63
    // and row 63: 63 * 64 + 63 = 4095. Column -65 is column 63 of chunk -2, and with row 1 that
    // gives 64 + 63 = 127.
    for (const Case& c :
         {Case{{-1, -1}, {-1, -1}, {-1, -1}, 4095}, Case{{1023.9f, 0}, {63, 0}, {0, 0}, 63},
          Case{{1024, 0}, {64, 0}, {1, 0}, 0}, Case{{-1024.5f, 16}, {-65, 1}, {-2, 0}, 127}}) {
        EXPECT_EQ(tile_of(c.point), c.tile);
        EXPECT_EQ(chunk_of(c.point), c.chunk);
        EXPECT_EQ(chunk_of_tile(c.tile), c.chunk);
        EXPECT_EQ(index_in_chunk(c.tile), c.index);
    }
}

TEST(World, counts_unloaded_ground_as_rock) {
    World world;
    auto chunk = meadow({-1, -1});
    chunk->biome = Biome::gloamfen;
    // The last tile of this chunk is the one just north-west of the origin.
    lay(*chunk, {63, 63}, Tile::water);
    world.add(std::move(chunk));
    EXPECT_EQ(world.tile_at({-1, -1}), Tile::water);
    EXPECT_FALSE(world.is_walkable({-1, -1}));
    EXPECT_TRUE(world.is_walkable({-20, -20}));
    EXPECT_EQ(world.biome_at({-20, -20}), Biome::gloamfen);

    world.remove({-1, -1});
    EXPECT_EQ(world.tile_at({-20, -20}), Tile::rock);
    EXPECT_FALSE(world.is_walkable({-20, -20}) || world.is_ready_at({-20, -20}));
    EXPECT_EQ(world.biome_at({-20, -20}), biomes::default_biome);
}

TEST(World, lets_shots_cross_water_and_bodies_slide_along_walls) {
    World world;
    auto chunk = meadow({0, 0});
    // The water covers x 160 to 176 and the rock x 320 to 336, so the first shot below crosses
    // only water and the second both.
    for (int y = 0; y < 64; ++y) lay(*chunk, {10, y}, Tile::water), lay(*chunk, {20, y}, Tile::rock);
    world.add(std::move(chunk));
    EXPECT_TRUE(world.air_path_clear({100, 100}, {300, 100}));
    EXPECT_FALSE(world.air_path_clear({100, 100}, {400, 100}));
    // Moving to x 322 would enter the rock, so x stays at 318 while y still goes on to 130.
    EXPECT_EQ(world.slide_walkable({318, 100}, {322, 130}), Vec2(318, 130));
    // 312 is 8 from the rock and counts as beside it; 280 is 40 away and doesn't.
    EXPECT_TRUE(world.has_rocky_footing({312, 100}));
    EXPECT_FALSE(world.has_rocky_footing({280, 100}));
}

TEST(World, prefers_houses_and_foundations_to_tiles) {
    World world;
    auto chunk = meadow({0, 0});
    chunk->tiles.fill(Tile::water);
    // The house belongs to chunk 0, 0 but crosses the border at 1024, so places in chunk 1, 0 must
    // find it too.
    chunk->houses.emplace_back(HouseFront{HouseKind::shelter, {1020, 500}});  // reaches into the next chunk
    world.add(std::move(chunk));
    auto next = meadow({1, 0});
    // The foundation covers x 1200 to 1260 and y 500 to 520, and stops both bodies and shots.
    next->foundations.push_back({{1200, 500}, {60, 20}});
    world.add(std::move(next));

    EXPECT_TRUE(world.is_walkable({1000, 470})) << "the floor, whatever lies below";
    EXPECT_FALSE(world.is_walkable({1020, 450})) << "the back wall";
    EXPECT_TRUE(world.is_walkable({1060, 470}));
    EXPECT_FALSE(world.is_walkable({1082, 470})) << "the side wall, in the next chunk";
    EXPECT_FALSE(world.is_walkable({1230, 510}) || world.air_path_clear({1190, 510}, {1230, 510}));

    Vec2 at{1042, 512};  // in front of the door, on grass; then in, and along the back wall
    // Steps of 4 are short enough to meet the walls instead of jumping over them. 30 of them would
    // lead 120 up, so the back wall has to stop the body.
    for (int i = 0; i < 30; ++i) at = world.slide_walkable(at, at + Vec2(0, -4));
    EXPECT_TRUE(world.house_at(at) && world.house_at(at)->indoors(at));
    for (int i = 0; i < 30; ++i) at = world.slide_walkable(at, at + Vec2(4, -1));
    EXPECT_TRUE(world.house_at(at)->floor_area.contains(at));

    // Floor and grass may burn. The wall at 1082 and the foundation at 1210 may not, and 1300 is
    // 200 from the centre, beyond the radius of 100.
    auto paintable = world.meteor_fire_paintable({1100, 470}, 100);
    EXPECT_TRUE(paintable({1060, 470}) && paintable({1150, 470}));
    EXPECT_FALSE(paintable({1082, 470}) || paintable({1210, 510}) || paintable({1300, 470}));
}

TEST(World, always_finds_a_free_place) {
    World world;
    auto chunk = meadow({0, 0});
    chunk->tiles.fill(Tile::rock);
    // With one free tile in the whole world, each search below has only one right answer.
    lay(*chunk, {60, 50}, Tile::road);
    world.add(std::move(chunk));
    EXPECT_EQ(world.spawn_point(), tile_center({60, 50}));
    // The wanted place is rock, so a free one near it is taken. From 100, 100 none is near, and
    // the spawn point is used.
    EXPECT_EQ(world.resume_point(tile_center({58, 45})), tile_center({60, 50}));
    EXPECT_EQ(world.resume_point({100, 100}), world.spawn_point());

    Rng one(9), other(9);
    EXPECT_EQ(world.ground_beside({100, 100}, 16, 40, one), tile_center({60, 50}));
    // The search above may have drawn numbers, so both generators are made equal again before
    // their results are compared.
    one = other;
    EXPECT_EQ(world.random_walkable_in_ring(tile_center({60, 50}), 0, 30, one),
              world.random_walkable_in_ring(tile_center({60, 50}), 0, 30, other));
}

TEST(World, opens_keeps_even_if_they_are_not_loaded) {
    World world;
    world.add(generated({2, 0}));
    auto entrance = world.guarded_entrance();
    ASSERT_TRUE(entrance);
    // Two points 16 to the west and east of the gate, so the way between them leads straight
    // through it.
    Vec2 outside = entrance->gate - Vec2(16, 0), inside = entrance->gate + Vec2(16, 0);
    Vec2 landing = tile_center(first_tile({2, 0}) + Vec2i{33, 10}), court = landing + Vec2(0, 32);
    Vec2 beside_gate{0, 96};
    EXPECT_TRUE(world.guarded_path_blocked(outside, inside));
    EXPECT_FALSE(world.is_walkable(entrance->gate) || world.is_walkable(landing));
    Rng rng(1);
    // The place is random, so 50 tries are made to show that none falls behind the closed gate.
    for (int i = 0; i < 50; ++i)
        EXPECT_LT(world.ground_beside(outside, 16, 40, rng).x, entrance->gate.x) << "shut in";

    std::vector<Vec2i> told;
    auto listening = world.chunk_map_changed.connect([&](Vec2i key) { told.push_back(key); });
    world.set_guarded_entrance_open(duduzivor_gate, true);
    // Opening the gate changes the map of exactly one chunk and tells listeners so once.
    EXPECT_EQ(told, std::vector<Vec2i>{Vec2i(2, 0)});
    EXPECT_FALSE(world.guarded_path_blocked(outside, inside));
    // 96 further south is still wall: the opening is only as wide as the gate.
    EXPECT_TRUE(world.guarded_path_blocked(outside + beside_gate, inside + beside_gate + Vec2(32, 0)));
    EXPECT_TRUE(world.is_walkable(entrance->gate) && world.is_walkable(landing));
    EXPECT_FALSE(world.guarded_path_blocked(court, landing));

    world.remove({2, 0});
    // The chunk isn't loaded now, yet paths are still judged by the gate's state, and add later
    // applies that state to the tiles.
    world.set_guarded_entrance_open(duduzivor_gate, false);
    EXPECT_TRUE(world.guarded_path_blocked(court, landing));
    world.set_guarded_entrance_open(duduzivor_gate, true);
    world.add(generated({2, 0}));
    EXPECT_TRUE(world.is_walkable(landing));

    // A square of 80 with the gate at its centre. The barrier blocks the way even though the gate
    // is open, and an empty rectangle lifts it again.
    Rect breach{entrance->gate - 40.0f, {80, 80}};
    world.set_fortress_barrier(breach);
    EXPECT_TRUE(world.guarded_path_blocked(outside, inside));
    EXPECT_EQ(world.tile_at(entrance->gate), Tile::keep_wall);
    world.set_fortress_barrier({});
    EXPECT_TRUE(world.is_walkable(entrance->gate));
}

TEST(World, limits_the_camera_to_loaded_ground) {
    World world;
    // The loaded chunks form an L; the one at -1, 1 is missing.
    for (Vec2i key : {Vec2i{0, 0}, Vec2i{-1, 0}, Vec2i{0, 1}}) world.add(meadow(key));
    Rect inside{{100, 100}, {500, 500}}, wide{{-900, -900}, {2000, 2500}};
    EXPECT_EQ(world.camera_terrain_bounds({300, 300}, inside), inside);
    // The result must be a rectangle of loaded ground, so it takes the two upper chunks and leaves
    // out the lower one.
    EXPECT_EQ(world.camera_terrain_bounds({300, 300}, wide), (Rect{{-1024, 0}, {2048, 1024}}));
    // The first point is in chunk 2, 0, which isn't loaded, so there is nothing to show.
    EXPECT_EQ(world.camera_terrain_bounds({3000, 300}, {{2900, 200}, {300, 300}}), Rect{});
}

TEST(DungeonWorld, opens_its_rooms_one_by_one) {
    struct Run {
        int stages;
        const char* site;
    };
    for (Run run : {Run{1, ""}, Run{2, ""}, Run{3, ""}, Run{4, ""}, Run{5, ""}, Run{3, "core.lair.tower"},
                    Run{2, "core.lair.cave"}, Run{3, "core.lair.tomb"}}) {
        SCOPED_TRACE(testing::Message() << run.stages << " " << run.site);
        DungeonWorld world(run.stages, run.site);
        const TileRect& bounds = world.layout().bounds();
        // A search over neighbouring tiles. A tile enters the set only if it is walkable, and one
        // already seen is skipped. The search ends because the dungeon is surrounded by solid
        // ground.
        auto reached = [&](Vec2 goal) {  // on foot from the entrance
            std::set<std::pair<int, int>> seen;
            std::vector<Vec2i> waiting{DungeonLayout::spawn};
            while (!waiting.empty()) {
                Vec2i at = waiting.back();
                waiting.pop_back();
                if (!world.is_walkable(tile_center(at)) || !seen.insert({at.x, at.y}).second) continue;
                for (Vec2i step : {Vec2i{1, 0}, Vec2i{-1, 0}, Vec2i{0, 1}, Vec2i{0, -1}})
                    waiting.push_back(at + step);
            }
            return seen.contains({tile_of(goal).x, tile_of(goal).y});
        };
        EXPECT_FALSE(world.is_walkable({0, 0}) ||
                     world.is_walkable(tile_center({bounds.x - 1, bounds.y - 1})));
        EXPECT_EQ(world.spawn_point(), Vec2(216, 664));
        for (int stage = 0; stage < run.stages; ++stage) {
            for (int nth = 0; nth < 8; ++nth) {
                EXPECT_TRUE(reached(world.dungeon_room_spawn(stage, nth))) << stage << " " << nth;
                EXPECT_TRUE(world.dungeon_room_contains(stage, world.dungeon_room_spawn(stage, nth)));
            }
            // After the last room comes the exit, which must be just as closed as a further room
            // would be.
            Vec2 next =
                stage + 1 < run.stages ? world.dungeon_room_anchor(stage + 1) : world.dungeon_exit_point();
            EXPECT_FALSE(reached(next));
            const TileRect& door = DungeonLayout::stage(stage).door;
            // A door one tile wide is passed along x, a broader one along y. The tiles before and
            // behind its middle show whether it blocks.
            Vec2i middle{door.x + door.width / 2, door.y + door.height / 2},
                across = door.width == 1 ? Vec2i{1, 0} : Vec2i{0, 1};
            EXPECT_TRUE(
                world.guarded_path_blocked(tile_center(middle - across), tile_center(middle + across)));
            // Unlocking a room twice must do no more than unlocking it once.
            world.dungeon_unlock_room(stage);
            world.dungeon_unlock_room(stage);
            EXPECT_FALSE(
                world.guarded_path_blocked(tile_center(middle - across), tile_center(middle + across)));
        }
        EXPECT_TRUE(reached(world.dungeon_exit_point()));
    }
}

TEST(DungeonWorld, craters_do_not_change_its_map) {
    DungeonWorld world(1);
    const auto& chunk = world.chunks().front();
    // This is a copy, so the comparison below sees a change made in place. The impact itself is
    // accepted; only the map stays as it was.
    const auto before = chunk->map_block;
    ASSERT_TRUE(world.apply_meteor_impact({world.spawn_point(), 96}));
    EXPECT_EQ(chunk->map_block, before);
}

TEST(DungeonLayout, defines_the_floor_and_bounds_of_its_rooms) {
    constexpr std::array exits = {Vec2i{46, 41}, Vec2i{61, 19}, Vec2i{90, 14}, Vec2i{101, 40},
                                  Vec2i{103, 64}};
    constexpr std::array bounds = {TileRect{4, 30, 49, 22}, TileRect{4, 13, 69, 42}, TileRect{4, 2, 92, 53},
                                   TileRect{4, 2, 115, 53}, TileRect{4, 2, 117, 69}};
    for (int i = 0; i < 5; ++i) {
        // The layout depends on the number of stages: the exit moves to the new last room, and the
        // bounds grow to include it.
        DungeonLayout layout(i + 1);
        EXPECT_EQ(layout.exit_tile(), exits[static_cast<std::size_t>(i)]);
        EXPECT_EQ(layout.bounds(), bounds[static_cast<std::size_t>(i)]);
    }
    DungeonLayout tomb(3, "core.lair.tomb");
    // The second argument is the paver to use where no band applies: the last place, at 10, 40,
    // returns it unchanged, while the other two replace it.
    EXPECT_EQ(tomb.paver_band({60, 10}, Paver::veilbone), Paver::sanctum);
    EXPECT_EQ(tomb.paver_band({50, 40}, Paver::ash), Paver::cistern);
    EXPECT_EQ(tomb.paver_band({10, 40}, Paver::ash), Paver::ash);
    EXPECT_FALSE(tomb.has_floor({48, 4}));
}
