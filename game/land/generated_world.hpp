#pragma once

#include "game/land/world_window.hpp"

#include <deque>
#include <future>
#include <memory>
#include <mutex>

namespace qf {

namespace worldgen {
class Generator;
class GroundCache;
}

// The source of a world's chunks. Several threads may call it at once.
class WorldSource {
public:
    virtual ~WorldSource() = default;
    // Includes both corners. Returns nothing if it failed.
    virtual std::optional<WorldWindow> window(Vec2i low, Vec2i high) = 0;
};

// The generator. The same seed, pool and passes give the same bytes on every machine, whichever rectangle is
// requested.
class GeneratedWorld : public WorldSource {
public:
    static constexpr int version = 10;
    static constexpr int farthest = 20000;  // chunks from the start; nothing is generated beyond

    // The pool is a list of biome ids, separated by commas; an empty one allows all.
    explicit GeneratedWorld(std::uint32_t seed, std::string biome_pool = "", bool mountain_passes = true);
    ~GeneratedWorld() override;
    bool is_made_from(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes) const;

    std::optional<WorldWindow> window(Vec2i low, Vec2i high) override;

    using SharedChunk = std::shared_ptr<const WorldChunkRecord>;
    SharedChunk chunk(Vec2i key);

private:
    using Generator = std::unique_ptr<worldgen::Generator>;
    SharedChunk make(Vec2i key);
    Generator borrow();
    void give_back(Generator generator);

    std::uint32_t seed_;
    std::string biome_pool_;
    bool mountain_passes_;
    WorldWindow empty_;  // everything but the chunks
    std::shared_ptr<worldgen::GroundCache> ground_cache_;
    std::mutex guard_;
    std::vector<Generator> idle_generators_;  // reused, because each caches its results

    // Chunks made recently, or being made by another thread: neighbours need each other's rims.
    struct Recent {
        Vec2i key;
        std::shared_future<SharedChunk> made;
    };
    std::deque<Recent> recent_;
};

}
