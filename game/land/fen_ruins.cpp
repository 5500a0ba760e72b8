#include "game/land/fen_ruins.hpp"

#include "engine/base/hash.hpp"

namespace qf::fen_ruins {

static float chance(Vec2i at, std::uint32_t salt, std::uint32_t seed) {
    return static_cast<float>(chance_at(at.x, at.y, salt ^ seed));
}

std::vector<Vec2i> sites(Vec2i chunk, std::uint32_t seed) {
    constexpr int sectors = chunk_side / sector;
    std::vector<Vec2i> found;
    for (int y = 0; y < sectors; ++y)
        for (int x = 0; x < sectors; ++x) {
            Vec2i in_world = chunk * sectors + Vec2i{x, y};
            if (chance(in_world, 29191, seed) < 0.4f) continue;
            auto shift = [&](std::uint32_t salt) {
                return std::min(7, floored(8 * chance(in_world, salt, seed)));
            };
            found.push_back(Vec2i{x, y} * sector + 4 + Vec2i{shift(50147), shift(79217)});
        }
    return found;
}

FenRuin ruin(Vec2i tile, std::uint32_t seed) {
    auto form = static_cast<FenRuin::Form>(std::min(3, floored(4 * chance(tile, 91961, seed))));
    bool odd = (static_cast<std::uint32_t>(tile.x) ^ seed) & 1;
    if (form == FenRuin::Form::broken && odd) form = FenRuin::Form::spring;
    float size = lerp(0.9f, 1.12f, chance(tile, 74111, seed)),
          width = lerp(0.94f, 1.05f, chance(tile, 83423, seed));
    const bool odd_column = tile.x & sector, odd_row = tile.y & sector;  // so that neighbours differ
    return {.form = form,
            .foot = tile_center(tile),
            .scale = {size * width, size},
            .phase = chance(tile, 24709, seed),
            .mirrored = odd_column && form != FenRuin::Form::foundations,  // whose walls aren't symmetrical
            .overgrown = odd_row};
}

Rect clearing(const FenRuin& ruin) { return {ruin.foot - Vec2(59, 22), {118, 44}}; }

}
