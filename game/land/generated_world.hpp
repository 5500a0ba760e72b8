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

// Where a world's chunks come from. Several threads may ask at once.
class WorldSource {
public:
    virtual ~WorldSource() = default;
    // Both corners included; nothing: it failed.
    virtual std::optional<WorldWindow> window(Vec2i low, Vec2i high) = 0;
};

// The generator. A seed, pool and passes give the same bytes on every machine, whatever rectangle is asked.
class GeneratedWorld : public WorldSource {
public:
    static constexpr int version = 10;
    static constexpr int farthest = 20000;  // chunks from the start; nothing lies beyond

    // The pool is a list of biome ids with commas between them; an empty one opens all.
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
    WorldWindow empty_;  // all but the chunks
    std::shared_ptr<worldgen::GroundCache> ground_cache_;
    std::mutex guard_;
    std::vector<Generator> idle_generators_;  // each remembers what it reckoned, so they are used again

    // Chunks made lately, or being made by another thread: neighbours ask for one another's rims.
    struct Recent {
        Vec2i key;
        std::shared_future<SharedChunk> made;
    };
    std::deque<Recent> recent_;
};

}
