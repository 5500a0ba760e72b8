#pragma once

#include "game/land/generated_world.hpp"

#include <atomic>
#include <thread>

namespace qf {

// A rectangle of a generated world, to be read tile by tile.
struct Region {
    GeneratedWorld world;
    Vec2i low, size;  // chunks
    std::vector<GeneratedWorld::SharedChunk> chunks;
    WorldWindow routes;

    Region(std::uint32_t seed, const std::string& pool, Vec2i low, Vec2i size)
        : world(seed, pool), low(low), size(size), chunks(static_cast<std::size_t>(size.x * size.y)) {
        std::atomic<int> next = 0;
        std::vector<std::thread> crew;
        for (int i = 0; i < 6; ++i)
            crew.emplace_back([&] {
                for (int nth = next++; nth < size.x * size.y; nth = next++)
                    chunks[static_cast<std::size_t>(nth)] =
                        world.chunk(low + Vec2i{nth % size.x, nth / size.x});
            });
        for (std::thread& worker : crew) worker.join();
        routes = *world.window({0, 0}, {0, 0});
    }

    bool holds(Vec2i key) const {
        Vec2i at = key - low;
        return at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
    }
    const WorldChunkRecord& chunk(Vec2i key) const {
        Vec2i at = key - low;
        return *chunks[static_cast<std::size_t>(at.y * size.x + at.x)];
    }
    Tile tile(Vec2i at) const {
        Vec2i key = chunk_of_tile(at);
        return holds(key) ? chunk(key).tiles[index_in_chunk(at)] : Tile::rock;
    }
    bool open(Vec2i at) const { return walkable_tile(tile(at)); }
    bool soft(Vec2i at) const { return tile(at) == Tile::grass || tile(at) == Tile::forest; }
    bool buildable(Vec2i at) const { return soft(at) || tile(at) == Tile::road; }
};

template <class Test>
bool everywhere(const TileRect& area, Test&& test) {
    for (int y = area.y; y < area.bottom(); ++y)
        for (int x = area.x; x < area.right(); ++x)
            if (!test(Vec2i{x, y})) return false;
    return true;
}

}
