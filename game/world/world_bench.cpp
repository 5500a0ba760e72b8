/*
 * Serves a workbench with two commands and a table of measures. The first command lists a
 * rectangle of chunks, draws one chunk as characters or hands over to the check of ways. The
 * second boots a streamer, leads it along a straight journey and reports through its exit status
 * whether the ground was ready in time. The measures do their setup before the timed function
 * runs, except for booting, where the setup is what gets timed. Fixed seeds keep the work the same
 * from one run to the next.
 */
#include "engine/base/memory.hpp"
#include "game/land/generated_world.hpp"
#include "game/land/worldgen/generator.hpp"
#include "game/world/ways_bench.hpp"
#include "game/world/world_streamer.hpp"

#include <fmt/format.h>

#include <chrono>
#include <cstdio>
#include <fstream>
#include <thread>

// Looks into the world without a display.
using namespace qf;

namespace {

using Clock = std::chrono::steady_clock;
double milliseconds_since(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// FNV-1a, fed with whole tile values instead of bytes. The unsigned product wraps at 32 bits, and
// the result depends on the order of the tiles, so listings of the same seed can be compared chunk
// by chunk. Sites and biome do not enter the sum.
std::uint32_t digest(const WorldChunkRecord& chunk) {
    std::uint32_t sum = 2166136261u;
    for (Tile tile : chunk.tiles) sum = (sum ^ static_cast<std::uint32_t>(tile)) * 16777619u;
    return sum;
}

// --- workbench world ---

std::string sites_of(const WorldChunkRecord& chunk) {
    // Each entry brings its own two leading spaces, so a chunk without sites gives an empty text
    // and there is no separator to trim.
    std::string sites;
    for (const LairEntrance& lair : chunk.entrances)
        sites += fmt::format("  {} {},{}", lair.id, lair.x, lair.y);
    for (const SightRecord& sight : chunk.sights)
        sites += fmt::format("  {} {},{}", sight.id, sight.x, sight.y);
    if (chunk.guarded_entrance) sites += "  " + chunk.guarded_entrance->id;
    if (chunk.market_hamlet)
        sites += fmt::format("  hamlet {},{}", chunk.market_hamlet->x, chunk.market_hamlet->y);
    if (chunk.frontier_town)
        sites += fmt::format("  watch town {},{}", chunk.frontier_town->x, chunk.frontier_town->y);
    if (!chunk.regional_legend.empty()) sites += "  " + chunk.regional_legend;
    if (chunk.bridge) sites += "  bridge";
    return sites;
}

// A chunk as hunters find it, tile by tile.
int show_tiles(const Arguments& given) {
    Vec2i key{0, 0};
    // Nine characters for each number, sign included, fit an int, so the scan cannot overflow.
    // Anything but two numbers ends with status 2.
    if (std::sscanf(given.option("tiles").c_str(), "%9d,%9d", &key.x, &key.y) != 2) return 2;
    GeneratedWorld world(given.seed(), given.option("pool"));
    const std::unique_ptr<Chunk> chunk = dress(*world.window(key - 1, key + 1), key, true);
    constexpr std::string_view signs = "~.f^=oo##|";
    for (int y = 0; y < chunk_side; ++y) {
        std::string row;
        for (int x = 0; x < chunk_side; ++x) {
            const Vec2 place = tile_center(first_tile(key) + Vec2i{x, y});
            // The tile's numeric value picks the sign, so the ten signs have to stay in the order
            // of Tile. Houses, the trail center and lairs are drawn over it in that order, so a
            // lair hides whatever else is there.
            char sign = signs[static_cast<std::size_t>(chunk->generated({x, y}))];
            for (const HousePlan& house : chunk->houses)
                if (house.bounds.contains(place)) sign = 'H';
            if (chunk->trail_center == Vec2i{x, y}) sign = '*';
            for (const LairEntrance& lair : chunk->entrances)
                if (lair.x == x && lair.y == y) sign = 'L';
            row += sign;
        }
        fmt::print("{:2} {}\n", y, row);
    }
    return 0;
}

// A request for tiles wins over one for the check. Without either, the rectangle applies with both
// corners included: the default lists nine chunks, and swapped corners leave just the heading.
int show_chunks(const Arguments& given) {
    if (given.has("tiles")) return show_tiles(given);
    if (given.has("check")) return bench::check_ways(given);
    Vec2i low{0, 0}, high{0, 0};
    std::string rectangle = given.option("chunks", "-1,-1,1,1");
    if (std::sscanf(rectangle.c_str(), "%9d,%9d,%9d,%9d", &low.x, &low.y, &high.x, &high.y) != 4) return 2;
    GeneratedWorld world(given.seed(), given.option("pool"));
    fmt::print("   chunk      hash  water grass forest rock road built  biome, sites\n");
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            auto chunk = world.chunk({x, y});
            // Indexed by the tile's value. The first five counts have columns of their own, and
            // the values 5 to 9 are summed up as built.
            std::array<int, tile_kinds> count{};
            for (Tile tile : chunk->tiles) ++count[static_cast<std::size_t>(tile)];
            fmt::print("{:>8}  {:08x}  {:5} {:5} {:6} {:4} {:4} {:5}  {}{}\n", fmt::format("{},{}", x, y),
                       digest(*chunk), count[0], count[1], count[2], count[3], count[4],
                       count[5] + count[6] + count[7] + count[8] + count[9], word_of(chunk->biome).substr(11),
                       sites_of(*chunk));
        }
    return 0;
}

const bench::Command world_command{
    "world",
    "--seed N --chunks X0,Y0,X1,Y1 [--pool IDS]  what each chunk holds; "
    "--tiles X,Y  one as a map; --check --seeds N  checks that hunters can get everywhere",
    show_chunks};

// --- workbench walk ---

std::string loaded_set(const World& world) {
    TileRect loaded = world.loaded_bounds();
    return fmt::format("{:2} chunks, {},{} to {},{}", world.chunks().size(), loaded.x, loaded.y,
                       loaded.right() - 1, loaded.bottom() - 1);
}

// Ends with status 1 if even one frame found the hunter on ground that was not ready, so a script
// can use the walk as a test.
int walk(const Arguments& given) {
    constexpr int chunks_east = 8;
    constexpr float pixels_each_frame = 8;  // a hunter on a fast mount
    Jobs jobs;
    WorldSetup setup;
    setup.forced_seed = given.seed();
    auto start = Clock::now();
    WorldStreamer streamer(jobs, setup);
    streamer.boot_now();
    fmt::print("booted in {:.0f} ms: {}\n", milliseconds_since(start), loaded_set(streamer.world()));

    double worst = 0;
    int frames_in_rock = 0;
    Vec2 at{512, 512};
    // Both ways take the same number of steps, so the walk ends where it began. Chunks left behind
    // on the way out get unloaded, and the way back has to request them again.
    for (int way : {1, -1})
        for (int chunk = 0; chunk < chunks_east; ++chunk) {
            for (float walked = 0; walked < chunk_size; walked += pixels_each_frame) {
                at.x += static_cast<float>(way) * pixels_each_frame;
                double before = bench::cpu_time_ms();
                streamer.follow(at);
                // The clock is read right around follow(), so neither the sleep nor the printing
                // counts towards the worst frame.
                worst = std::max(worst, bench::cpu_time_ms() - before);
                // Asked after follow(), so a chunk that was added in this very frame already
                // counts as ready.
                frames_in_rock += !streamer.world().is_ready_at(at);
                // Gives the workers some time between frames; without it the hunter would outrun
                // them by far more than in play.
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            fmt::print("at chunk {},{}: {}\n", chunk_of(at).x, chunk_of(at).y, loaded_set(streamer.world()));
        }
    fmt::print("worst frame {:.3f} ms, {} frames on ground that was not ready, {:.0f} MB\n", worst,
               frames_in_rock, memory_in_use_mib());
    return frames_in_rock == 0 ? 0 : 1;
}

const bench::Command walk_command{"walk", "--seed N  streams eight chunks eastward and back", walk};

// --- measures ---

double generate() {
    // The column moves on before each run, so that no run asks for a chunk that an earlier one
    // made. Five rows are made in each run, hence the division.
    worldgen::Generator generator(7, "", true);
    int column = 0;
    return bench::milliseconds([&] {
               ++column;
               for (int y = -2; y <= 2; ++y) generator.chunk({column, y});
           }) /
           5;
}

double prepare() {
    auto source = std::make_shared<GeneratedWorld>(7);
    int column = 0;
    return bench::milliseconds([&] {
               ++column;
               for (int y = -2; y <= 2; ++y) PrepareChunk(source, {column, y}, true).work();
           }) /
           5;
}

// Each run uses up one chunk prepared beforehand, so the timed part is the adding alone. The 32
// chunks are also the limit of runs, since back() needs a vector that is not empty.
double hand_over() {
    auto source = std::make_shared<GeneratedWorld>(7);
    World world;
    std::vector<std::unique_ptr<Chunk>> ready;
    for (int i = 0; i < 32; ++i) {
        PrepareChunk job(source, {i, 0}, true);
        job.work();
        ready.push_back(std::move(job.chunk));
    }
    return bench::milliseconds([&] {
        world.add(std::move(ready.back()));
        ready.pop_back();
    });
}

double ask_walkable() {
    constexpr int questions = 100000;
    Jobs jobs;
    WorldSetup setup;
    setup.forced_seed = 7;
    WorldStreamer streamer(jobs, setup);
    streamer.boot_now();
    const WorldQueries& world = streamer.world();
    Rng rng(1);
    std::vector<Vec2> points(1024);
    for (Vec2& point : points) point = {rng.range(-2000.0f, 3000.0f), rng.range(-2000.0f, 3000.0f)};
    int open = 0;
    double all = bench::milliseconds([&] {
        for (int i = 0; i < questions; ++i)
            open += world.is_walkable(points[static_cast<std::size_t>(i) % points.size()]);
    });
    // From milliseconds for all questions to nanoseconds for one: 2 ms give 2 * 1e6 / 100000 = 20
    // ns. Returning a value that depends on the count also keeps the calls from being optimized
    // away. If no point was walkable, the huge result stands out.
    return open > 0 ? all * 1e6 / questions : 1e9;
}

// The next meteor in a world that has the maximum number of large craters, all sharing the water of one lake.
double crater_water() {
    World world;
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x) {
            auto chunk = std::make_unique<Chunk>();
            chunk->key = {x, y};
            chunk->tiles.fill(x == 1 && y == 1 ? Tile::water : Tile::grass);
            world.add(std::move(chunk));
        }
    int fallen = 0;
    const auto next = [&] {
        // A grid of ten by ten places, 170 apart, and each further hundred lies one lower. For
        // fallen = 123, x is 3 and y is 2, which gives 700 + 510 = 1210 and 700 + 340 + 1 = 1041.
        const int x = fallen % 10, y = fallen / 10 % 10;
        world.apply_meteor_impact({{700 + 170 * x, 700 + 170 * y + fallen / 100}, 208});
        ++fallen;
    };
    while (fallen < static_cast<int>(world_marks::crater_capacity)) next();
    return bench::milliseconds(next);
}

double boot() {
    std::uint32_t seed = 100;
    return bench::milliseconds(
        [&] {
            Jobs jobs;
            WorldSetup setup;
            // A new seed for each run, because a repeated one would get the world that the
            // streamer's generator() keeps, with chunks already made.
            setup.forced_seed = ++seed;
            WorldStreamer(jobs, setup).boot_now();
        },
        7);
}

const bench::Measure measures[] = {
    {"world.generate_chunk", "ms", 5, generate},    {"world.prepare_chunk", "ms", 12, prepare},
    {"world.hand_over", "ms", 1, hand_over},        {"world.is_walkable", "ns", 20, ask_walkable},
    {"world.crater_water", "ms", 20, crater_water}, {"world.boot", "ms", 400, boot}};

}
