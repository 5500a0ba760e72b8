#include "view/world/borders.hpp"

#include "engine/base/hash.hpp"
#include "game/content/hunt_biomes.hpp"
#include "view/world/land_noise.hpp"

#include <algorithm>

namespace qf {

// Like borders_at() in land.glsl, but without its smallest bends.
static Vec2 winding(Vec2 at) {
    auto plain = [at](float period) { return Vec2(noise_at(at, period)); };
    Vec2 bays = plain(2048);
    return plain(8192) * 300.0f + Vec2(bays.y, bays.x) * 60.0f + plain(512) * 16.0f;
}

Biome country_at(const Chunk& chunk, Vec2 place) {
    constexpr float mingling = 150;  // pixels across a border
    auto is_own = [&](auto near) { return near.value_or(chunk.biome) == chunk.biome; };
    if (std::ranges::all_of(chunk.countries, is_own)) return chunk.biome;
    auto astray = [&](std::uint32_t salt) { return (chance_at(place, salt) - 0.5f) * mingling; };
    Vec2i there = chunk_of(place + winding(place) + Vec2(astray(3301), astray(3307)));
    return chunk.country(glm::clamp(there - chunk.key, -1, 1));
}

PropKind tree_of(Biome country, PropKind kind, Biome home) {
    const auto &ours = biomes::profile(home).trees, &theirs = biomes::profile(country).trees;
    if (country == home || !is_tree(kind)) return kind;
    for (std::size_t i = 0; i < ours.size(); ++i)
        if (ours[i] == kind && is_tree(theirs[i])) return theirs[i];
    return kind;
}

}
