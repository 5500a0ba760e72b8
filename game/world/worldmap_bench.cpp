/*
 * Paints the generated world from above into one PNG, with one square map per seed laid out in a
 * grid. For each seed the chunks are generated first by several threads, then painted into the
 * shared picture, and only then marked, so the marks lie on top of the land. Drawing and marking
 * must get the same region, corner and step, or the dots land in the wrong place.
 */
#include "engine/bench/bench.hpp"
#include "engine/canvas/png.hpp"
#include "game/land/generated_world.hpp"
#include "game/land/map_picture.hpp"
#include "game/land/trail_settlement.hpp"

#include <fmt/format.h>

#include <cmath>
#include <thread>

// The world from far above, as a player might see it on a painted map.
using namespace qf;

namespace {

// A square of chunks around the start or another place.
struct Region {
    Vec2i low;
    int across;
    std::vector<WorldChunkRecord> chunks;
    WorldWindow routes;

    Region(std::uint32_t seed, const std::string& pool, Vec2i middle, int across)
        : low(middle - across / 2), across(across), chunks(static_cast<std::size_t>(across * across)) {
        GeneratedWorld world(seed, pool);
        routes = *world.window({0, 0}, {0, 0});
        std::vector<std::thread> crew;
        // Worker k takes rows k, k + 6, k + 12 and so on, so no two threads write the same record.
        // The vector already has its full size and doesn't move, which is why writing to it needs
        // no lock.
        for (int k = 0; k < 6; ++k)
            crew.emplace_back([&, k] {
                for (int y = k; y < across; y += 6)
                    for (int x = 0; x < across; ++x)
                        chunks[static_cast<std::size_t>(y * across + x)] = *world.chunk(low + Vec2i{x, y});
            });
        // The workers hold references to the local world, so they must end before it goes out of
        // scope.
        for (std::thread& worker : crew) worker.join();
    }
    const WorldChunkRecord* chunk(Vec2i key) const {
        Vec2i at = key - low;
        // Keys outside the square give null, and mark() relies on this to skip far places.
        bool inside = at.x >= 0 && at.y >= 0 && at.x < across && at.y < across;
        return inside ? &chunks[static_cast<std::size_t>(at.y * across + at.x)] : nullptr;
    }
};

class Map {
public:
    Map(int width, int height) : pixels_{{width, height}, {}} {
        // Fills all four channels with a dark grey, then makes every pixel opaque through its
        // fourth byte.
        pixels_.rgba.assign(static_cast<std::size_t>(width * height * 4), 20);
        for (std::size_t i = 3; i < pixels_.rgba.size(); i += 4) pixels_.rgba[i] = 255;
    }

    void draw(const Region& region, Vec2i corner, double step) {
        int side = static_cast<int>(region.across * chunk_side / step);
        MapPicture picture = paint_map([&](Vec2i key) { return region.chunk(key); }, first_tile(region.low),
                                       {side, side}, step);
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x)
                set(corner + Vec2i{x, y}, picture.pixels[static_cast<std::size_t>(y * side + x)]);
    }

    void mark(const Region& region, Vec2i corner, double step, Vec2i tile, int radius, Color colour) {
        Vec2i off = tile - first_tile(region.low);
        if (!region.chunk(chunk_of_tile(tile))) return;
        Vec2i at = corner + Vec2i{static_cast<int>(off.x / step), static_cast<int>(off.y / step)};
        for (int y = -radius - 1; y <= radius + 1; ++y)
            for (int x = -radius - 1; x <= radius + 1; ++x) {
                // Squared distances avoid a root: for radius 2, sums up to 4 take the colour, up
                // to 9 the dark rim, and the corners beyond stay untouched.
                int far = x * x + y * y;
                if (far <= (radius + 1) * (radius + 1))
                    set(at + Vec2i{x, y}, far <= radius * radius ? colour : Color(0.08f, 0.06f, 0.1f));
            }
    }

    bool write(const std::string& path) const { return write_png(path, pixels_); }

private:
    void set(Vec2i at, const Color& colour) {
        // Discs near the border of the picture may reach past it, so pixels outside are dropped.
        if (at.x < 0 || at.y < 0 || at.x >= pixels_.size.x || at.y >= pixels_.size.y) return;
        std::uint8_t* pixel = &pixels_.rgba[static_cast<std::size_t>((at.y * pixels_.size.x + at.x) * 4)];
        int channel = 0;
        for (float value : {colour.r, colour.g, colour.b})
            pixel[channel++] = static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
    }
    Pixels pixels_;
};

void mark_places(Map& map, const Region& region, Vec2i corner, double step, std::uint32_t seed) {
    for (const WorldChunkRecord& chunk : region.chunks) {
        // At the default step of 8 for several seeds the loop ends at once, and just the regional
        // marks below are drawn.
        if (step > 6) break;  // too small to tell apart
        Vec2i origin = first_tile(chunk.key);
        for (const SightRecord& sight : chunk.sights)
            if (sight.great)
                map.mark(region, corner, step, origin + Vec2i{sight.x, sight.y}, 1, {0.95f, 0.95f, 0.9f});
        for (const LairEntrance& lair : chunk.entrances)
            map.mark(region, corner, step, origin + Vec2i{lair.x, lair.y}, 2, {0.3f, 0.9f, 0.9f});
        if (!trail_settlement::candidate_chunk(chunk.key, seed)) continue;
        if (auto site = trail_settlement::pick_site(chunk.key, seed, chunk.tiles, {}, chunk.entrances))
            map.mark(region, corner, step, origin + *site, 2, {1, 0.8f, 0.3f});
    }
    // Each route holds a chunk's x and y, then a tile within that chunk.
    for (auto [biome, route] : region.routes.regional_routes)
        map.mark(region, corner, step, first_tile({route[0], route[1]}) + Vec2i{route[2], route[3]}, 4,
                 {0.95f, 0.25f, 0.25f});
}

int draw_worldmap(const Arguments& given) {
    int across = static_cast<int>(given.number("chunks", 64)),
        seeds = static_cast<int>(given.number("seeds", 1));
    double step = given.number("step", seeds > 1 ? 8 : 4);
    // Somewhat more columns than rows: 12 seeds give the root of 15.6, rounded to 4 columns, and 3
    // rows. The division for the rows rounds up, so that a partly filled row has room.
    int columns = static_cast<int>(std::lround(std::sqrt(seeds * 1.3))),
        rows = (seeds + columns - 1) / columns;
    // Six spare pixels separate the maps of several seeds.
    int side = static_cast<int>(across * chunk_side / step) + (seeds > 1 ? 6 : 0);
    Vec2i middle{static_cast<int>(given.number("x", 0)), static_cast<int>(given.number("y", 0))};
    std::string out = given.option("out", "worldmap.png");
    Map map(side * columns, side * rows);
    for (int i = 0; i < seeds; ++i) {
        std::uint32_t seed = given.seed() + static_cast<std::uint32_t>(i);
        Region region(seed, given.option("pool"), middle, across);
        Vec2i corner{i % columns * side, i / columns * side};
        map.draw(region, corner, step);
        if (given.has("marks")) mark_places(map, region, corner, step, seed);
        map.mark(region, corner, step, {0, 0}, seeds > 1 ? 2 : 3, {1, 1, 1});
    }
    if (!map.write(out)) return 1;
    fmt::print("{}\n", out);
    return 0;
}

const bench::Command worldmap{"worldmap",
                              "--seed N --chunks 64 --out F.png [--seeds 12] [--x X --y Y] [--step TILES] "
                              "[--pool IDS] [--marks]  the world from far above",
                              draw_worldmap};

}
