#include "game/land/worldgen/waters.hpp"

namespace qf::worldgen {

void Waters::survey(Vec2i chunk) {
    reaches_.clear();
    lakes_.clear();
    atlas_.rivers.collect(chunk, reaches_, lakes_);
    bays_ = atlas_.seas.bays_near(chunk);
}

int Waters::depth(Vec2i tile, Vec2i warped, int bend) {
    Vec2i meander = tile + (warped - tile) / 3 +
                    Vec2i{turned_noise(atlas_.realm.salt(Chance::meander_x), tile, 7),
                          turned_noise(atlas_.realm.salt(Chance::meander_y), tile, 7)} *
                        44 / 1024;
    constexpr int widest = 22;  // from the middle of a river to the end of its banks
    int depth = dry;
    for (const Reach& reach : reaches_) {
        Vec2i way = reach.to - reach.from, at = meander - reach.from;
        if (at.x < std::min(0, way.x) - widest || at.x > std::max(0, way.x) + widest) continue;
        if (at.y < std::min(0, way.y) - widest || at.y > std::max(0, way.y) + widest) continue;
        int length2 = std::max(1, way.x * way.x + way.y * way.y);
        int share = std::clamp((at.x * way.x + at.y * way.y) * 1024 / length2, 0, 1024);
        Vec2i off{at.x * 16 - (way.x * share >> 6), at.y * 16 - (way.y * share >> 6)};
        int half = reach.half_from + ((reach.half_to - reach.half_from) * share >> 10);
        depth = std::max(depth, half - root(square(off.x) + square(off.y)));
    }
    for (const Lake& lake : lakes_)
        if (std::int64_t far = distance2(meander, lake.at); far < square(lake.radius + 12))
            depth = std::max(depth, lake.radius * 16 + bend / 24 - root(far << 8));
    if (!bays_.empty()) depth = std::max(depth, coast(tile));
    if (chebyshev(tile) <= Landing::reach) depth = std::max(depth, atlas_.realm.landing.depth(tile, bend));
    return std::max(depth, gorge(tile, bend));
}

// The coast is uneven, but its noise changes more slowly than the distance, so that it never creates islands.
int Waters::coast(Vec2i tile) {
    int far = 1 << 20;
    for (const Lake& bay : bays_) far = std::min(far, root(distance2(tile, bay.at)) - bay.radius);
    far += atlas_.seas.bend(tile);
    if (far > 40) return dry;
    far += turned_noise(atlas_.realm.salt(Chance::coasts), tile, 7) * 18 / 1024 +
           turned_noise(atlas_.realm.salt(Chance::coast_grain), tile, 5) * 4 / 1024;
    return -16 * far;
}

// The river under the keep's bridge: from a tarn north of the watch town down to the Gatewater.
int Waters::gorge(Vec2i tile, int bend) const {
    if (!atlas_.realm.has_keep() || tile.x < 90 || tile.x > 146 || tile.y < -150 || tile.y > 172) return dry;
    bool straight = tile.y > -8 && tile.y < 72;
    bool town_bridge = tile.y > -44 && tile.y < -20;
    int middle = 118 * 16 + (straight ? 0 : town_bridge ? bend / 24 : bend / 7);
    int beyond = std::min(std::abs(tile.y + 4), std::abs(tile.y - 68));
    int half = tile.y >= -4 && tile.y < 68 ? 9 * 16 : std::max(84, 9 * 16 - 9 * beyond);
    int river = half + bend / 32 - std::abs(tile.x * 16 + 8 - middle);
    if (tile.y < -128 || tile.y > 132) river = dry;
    int tarn = 8 * 16 - root(distance2(tile, {118, -130}) << 8) + bend / 24;
    int gatewater = 17 * 16 - root(distance2(tile, {117, 146}) << 8) + bend / 20;
    return std::max({river, tarn, gatewater});
}

}
