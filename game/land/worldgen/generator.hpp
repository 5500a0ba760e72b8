#pragma once

#include "game/land/worldgen/draft.hpp"
#include "game/land/worldgen/land.hpp"

#include <memory>

namespace qf::worldgen {

// Makes the endless world one chunk at a time. A chunk depends on the seed, the pool, the passes and its own
// key, not on earlier calls. Each thread needs its own generator, since it caches results.
class Generator {
public:
    Generator(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes,
              std::shared_ptr<GroundCache> ground_cache = std::make_shared<GroundCache>());

    WorldChunkRecord chunk(Vec2i key);
    Atlas& atlas() { return atlas_; }

private:
    void survey();
    void place_lair(WorldChunkRecord& made);

    Atlas atlas_;
    Land land_;
    std::unique_ptr<Draft> draft_;
};

}
