/*
 * Runs the loading of a world without threads: follow asks for the chunks around the hunters, and
 * jobs.work_for then does the work on the spot. Both must be repeated, since finished chunks enter
 * the world only over several frames. The tests cover normal loading, failures of the source, the
 * prebuilt world that replaces it, and two jobs that are computed from tiles: dressed chunks and
 * distance fields.
 */
#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"
#include "game/land/fallback_worlds.hpp"
#include "game/land/generated_world.hpp"
#include "game/world/distance_field.hpp"
#include "game/world/world_streamer.hpp"

#include <gtest/gtest.h>

#include <atomic>

using namespace qf;

namespace {

// The generator, until it is broken.
struct Breakable : WorldSource {
    GeneratedWorld world{7};
    // Atomic, so that window may read it on another thread while a test changes it.
    std::atomic<bool> broken = false;
    std::optional<WorldWindow> window(Vec2i low, Vec2i high) override {
        // An empty result is how a source reports failure.
        if (broken) return std::nullopt;
        return world.window(low, high);
    }
};

WorldSetup seeded(std::uint32_t seed) {
    WorldSetup setup;
    setup.forced_seed = seed;
    return setup;
}

constexpr double all_ms = 1e6;  // however busy the machine is

// Runs a fixed 400 frames without checking whether loading has finished, so a test can also show
// that something does not arrive.
void settle(WorldStreamer& streamer, Jobs& jobs, Vec2 at) {
    for (int frames = 0; frames < 400; ++frames) {
        streamer.follow(at);
        jobs.work_for(all_ms);
    }
}

// These are the 5 by 5 chunks around the centre.
bool loaded_around(const World& world, Vec2i center) { return world.chunks_ready(center - 2, center + 2); }

}

// Without workers, everything runs in order, so the tests needn't wait.

TEST(WorldStreamer, loads_the_chunks_around_moving_hunters) {
    log::Captured log;
    Jobs jobs(0);
    WorldStreamer streamer(jobs, seeded(7));
    World& world = streamer.world();
    std::vector<Vec2i> loaded;
    auto listening = world.chunk_loaded.connect([&](Vec2i key) { loaded.push_back(key); });
    // The first call only starts the loading; boot_now then finishes it before it returns.
    EXPECT_FALSE(streamer.boot());
    streamer.boot_now();
    EXPECT_TRUE(log.mentions("world seed: 7"));
    EXPECT_EQ(loaded.size(), 25u);
    EXPECT_TRUE(loaded_around(world, {0, 0}));
    Tiles home = world.chunk({0, 0})->tiles;

    // 2500 is in chunk 2, four chunks from -2, which is kept. 3500 is in chunk 3, five away, and
    // there it is dropped. Loading reaches only two chunks, so walking back and forth doesn't
    // reload the same ground.
    settle(streamer, jobs, {2500, 500});
    EXPECT_TRUE(loaded_around(world, {2, 0}));
    EXPECT_TRUE(world.chunk({-2, 0})) << "the start stays loaded while a hunter is near";
    settle(streamer, jobs, {3500, 500});
    EXPECT_FALSE(world.chunk({-2, 0}));

    std::vector<Vec2> party{{-9000, 200}, {40000, -300}};
    for (int i = 0; i < 800; ++i) streamer.follow(party), jobs.work_for(all_ms);
    EXPECT_TRUE(loaded_around(world, chunk_of(party[0])) && loaded_around(world, chunk_of(party[1])));
    // The two hunters are too far apart to share chunks: 25 around each, and nothing left of the
    // start.
    EXPECT_EQ(world.chunks().size(), 50u);

    settle(streamer, jobs, {0, 0});
    EXPECT_EQ(world.chunk({0, 0})->tiles, home);
    EXPECT_TRUE(streamer.settled());
}

TEST(WorldStreamer, waits_longer_after_each_failure) {
    log::Captured quiet;
    // With the clock stopped, 400 frames take no time, so only advance can end a waiting period.
    clock::Frozen time;
    Jobs jobs(0);
    auto source = std::make_shared<Breakable>();
    WorldStreamer streamer(jobs, seeded(7), source);
    streamer.boot_now();
    // The source breaks only after booting. Had it failed earlier, the prebuilt world would be in
    // use and nothing would be streamed.
    source->broken = true;
    settle(streamer, jobs, {20000, 0});
    EXPECT_FALSE(streamer.world().chunk(chunk_of(Vec2{20000, 0})));
    source->broken = false;
    settle(streamer, jobs, {20000, 0});
    // The source works again, but the wait after the last failure isn't over, so no new attempt is
    // made yet.
    EXPECT_FALSE(streamer.world().is_ready_at({20000, 0}));
    time.advance(8.1);
    settle(streamer, jobs, {20000, 0});
    EXPECT_TRUE(loaded_around(streamer.world(), chunk_of(Vec2{20000, 0})));
}

TEST(WorldStreamer, uses_a_prebuilt_world_if_none_can_be_generated) {
    log::Captured log;
    Jobs jobs(0);
    auto source = std::make_shared<Breakable>();
    source->broken = true;
    WorldSetup setup = seeded(7);
    setup.biome_pool = "core.biome.everbloom_wilds,core.biome.vesper_marches";
    WorldStreamer streamer(jobs, setup, source);
    streamer.boot_now();
    ASSERT_FALSE(streamer.failed());
    // A prebuilt world is complete from the start, so following a hunter far away must neither add
    // nor remove chunks.
    EXPECT_FALSE(streamer.streaming());
    EXPECT_EQ(streamer.world().chunks().size(), 81u);
    EXPECT_EQ(streamer.world().hunt_seed(), 2025u) << "the second of six";
    EXPECT_TRUE(streamer.world().is_walkable(streamer.world().spawn_point()));
    for (const auto& chunk : streamer.world().chunks())
        EXPECT_TRUE(chunk->biome == Biome::everbloom_wilds || chunk->biome == Biome::vesper_marches);
    streamer.follow({9000, 9000});
    EXPECT_EQ(streamer.world().chunks().size(), 81u);
}

TEST(PrepareChunk, reads_tiles_of_the_neighbouring_chunks) {
    auto source = std::make_shared<GeneratedWorld>(42);
    PrepareChunk job(source, {-1, 0}, true);
    job.work();
    auto east = source->chunk({0, 0}), north = source->chunk({-1, -1});
    for (int i = 0; i < chunk_side; ++i) {
        // Column 64 of this chunk is column 0 of its eastern neighbour, and row -1 is row 63 of
        // the northern one.
        EXPECT_EQ(job.chunk->generated({64, i}), east->tiles[static_cast<std::size_t>(i * chunk_side)]);
        EXPECT_EQ(job.chunk->generated({i, -1}), north->tiles[static_cast<std::size_t>(63 * chunk_side + i)]);
    }
}

TEST(DistanceField, contains_distances_to_rock_and_shore) {
    std::vector<bool> lake(40 * 20, true);  // a dry column at x 4
    for (std::size_t y = 0; y < 20; ++y) lake[y * 40 + 4] = false;
    auto shelf = water_depth(lake, 40, 20);
    // Depth grows by 3 with each tile from the shore and stops at 24, which is reached 8 tiles
    // out.
    for (std::size_t out = 0; out < 12; ++out)
        EXPECT_EQ(shelf[10 * 40 + 4 + out], std::min<std::size_t>(3 * out, 24));

    Jobs jobs(0);
    World world;
    auto chunk = std::make_unique<Chunk>();
    chunk->tiles.fill(Tile::grass);
    chunk->tiles[index_in_chunk({10, 10})] = Tile::rock;
    world.add(std::move(chunk));
    DistanceFieldBaker baker(jobs, world);
    int fields = 0;
    // This starts the first field. No job has run yet, so there is no result.
    EXPECT_FALSE(baker.step({}));
    // These changes arrive while one field is being computed, so one more is enough for all of them.
    for (int i = 0; i < 3; ++i) world.chunk_map_changed.emit({0, 0});
    // step returns true when a field is finished. The first counts once, and the three changes
    // together count once more.
    for (int i = 0; i < 10; ++i) jobs.work_for(all_ms), fields += baker.step({});
    EXPECT_EQ(fields, 2);
    const DistanceField& field = baker.field();
    auto to_rock = [&](int x, int y) {
        return int(field.to_rock[static_cast<std::size_t>(y * chunk_side + x)]);
    };
    EXPECT_EQ(field.area, (TileRect{0, 0, 64, 64}));
    EXPECT_EQ(to_rock(10, 10), 0);
    // 500 pixels fill the range up to 255. Ten tiles are 160 pixels, so 81.6 becomes 82.
    EXPECT_EQ(to_rock(20, 10), std::lround(160 / 500.0 * 255));
    // A diagonal step counts as 1.4 tiles: 67.2 pixels give 34.
    EXPECT_EQ(to_rock(13, 13), std::lround(3 * 1.4 * 16 / 500.0 * 255));
    // 50 diagonal steps are 1120 pixels, far beyond 500, so the value stays at its maximum.
    EXPECT_EQ(to_rock(60, 60), 255);
}
