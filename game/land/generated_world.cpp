#include "game/land/generated_world.hpp"

#include "game/land/worldgen/built_ground.hpp"
#include "game/land/worldgen/generator.hpp"

namespace qf {

GeneratedWorld::GeneratedWorld(std::uint32_t seed, std::string biome_pool, bool mountain_passes)
    : seed_(seed),
      biome_pool_(std::move(biome_pool)),
      mountain_passes_(mountain_passes),
      ground_cache_(std::make_shared<worldgen::GroundCache>()) {
    Generator generator = borrow();
    empty_.biome_pool = biome_pool_;
    empty_.generator_version = version;
    empty_.seed = seed;
    for (const worldgen::Arena& arena : generator->atlas().regions.arenas()) {
        empty_.regional_routes[arena.biome] = {arena.chunk.x, arena.chunk.y, arena.tile.x, arena.tile.y};
        if (arena.biome != Biome::palecrown_peaks) continue;
        PalecrownTrailRecord trail{arena.chunk.x, arena.chunk.y, worldgen::pass_half_width, {}};
        for (const worldgen::TrailStep& step : worldgen::pass_trail)
            trail.points.push_back({step.x, step.y, step.height});
        empty_.palecrown_trail = std::move(trail);
    }
    give_back(std::move(generator));
}

GeneratedWorld::~GeneratedWorld() = default;

bool GeneratedWorld::is_made_from(std::uint32_t seed, std::string_view biome_pool,
                                  bool mountain_passes) const {
    return seed == seed_ && biome_pool == biome_pool_ && mountain_passes == mountain_passes_;
}

std::optional<WorldWindow> GeneratedWorld::window(Vec2i low, Vec2i high) {
    WorldWindow window = empty_;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) window.chunks.push_back(*chunk({x, y}));
    return window;
}

GeneratedWorld::SharedChunk GeneratedWorld::chunk(Vec2i key) {
    constexpr std::size_t remembered = 128;
    std::promise<SharedChunk> promise;
    std::shared_future<SharedChunk> known;
    {
        std::lock_guard lock(guard_);
        auto found = std::find_if(recent_.begin(), recent_.end(),
                                  [&](const Recent& recent) { return recent.key == key; });
        if (found != recent_.end())
            known = found->made;
        else
            recent_.push_back({key, promise.get_future().share()});
        if (recent_.size() > remembered) recent_.pop_front();
    }
    if (known.valid()) return known.get();
    SharedChunk made = make(key);
    promise.set_value(made);
    return made;
}

GeneratedWorld::SharedChunk GeneratedWorld::make(Vec2i key) {
    if (chebyshev_distance(key, {0, 0}) > farthest) {
        auto nothing = std::make_shared<WorldChunkRecord>();
        nothing->key = key;
        nothing->tiles.fill(Tile::rock);
        return nothing;
    }
    Generator generator = borrow();
    auto made = std::make_shared<const WorldChunkRecord>(generator->chunk(key));
    give_back(std::move(generator));
    return made;
}

GeneratedWorld::Generator GeneratedWorld::borrow() {
    {
        std::lock_guard lock(guard_);
        if (!idle_generators_.empty()) {
            Generator generator = std::move(idle_generators_.back());
            idle_generators_.pop_back();
            return generator;
        }
    }
    return std::make_unique<worldgen::Generator>(seed_, biome_pool_, mountain_passes_, ground_cache_);
}

void GeneratedWorld::give_back(Generator generator) {
    std::lock_guard lock(guard_);
    idle_generators_.push_back(std::move(generator));
}

}
