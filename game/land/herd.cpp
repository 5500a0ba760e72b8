#include "game/land/herd.hpp"

#include "engine/base/rng.hpp"

#include <cmath>

namespace qf {

namespace {

constexpr float half_trail = 2.5f;  // tiles
// Pixels from the herd's centre.
constexpr std::array<Vec2, Herd::animals> beside{{{-21, -2}, {0, 12}, {21, 0}}};

// --- where it lives ---

bool is_open(const WorldChunkRecord& chunk, Vec2 tile) {
    const Tile there = chunk.tiles[index_in_chunk(Vec2i(glm::floor(tile)))];
    return there == Tile::grass || there == Tile::forest;
}

// Whether the whole trail is open for all three animals.
bool can_wander(const WorldChunkRecord& chunk, Vec2i tile, Vec2 axis) {
    constexpr int steps = 8;
    for (int i = -steps; i <= steps; ++i)
        for (Vec2 offset : beside) {
            const float far = half_trail * static_cast<float>(i) / steps;
            if (!is_open(chunk, Vec2(tile) + 0.5f + axis * far + offset / tile_px)) return false;
        }
    return true;
}

// Shelter: rocks in the mountains, and the edge of a forest below them.
bool has_shelter(const WorldChunkRecord& chunk, Vec2i tile, Tile wanted) {
    constexpr std::array around{-5, -3, 0, 3, 5};
    for (int y : around)
        for (int x : around)
            if (chunk.tiles[index_in_chunk(tile + Vec2i(x, y))] == wanted) return true;
    return false;
}

// --- its day ---

enum class Mood : std::uint8_t { browses, migrates, flees, hides, returns };

struct Hours {
    float from;
    Mood mood;
    float begins, ends;  // positions on its trail, from -1 to 1
    float strides;       // per second
};
constexpr std::array<Hours, 7> day{{{0, Mood::browses, -0.35f, -0.35f, 0},
                                    {8, Mood::migrates, -0.35f, 0.75f, 5},
                                    {14, Mood::browses, 0.75f, 0.75f, 0},
                                    {23.5f, Mood::flees, 0.75f, -0.98f, 12},
                                    {26.5f, Mood::hides, -0.98f, -0.98f, 0},
                                    {34, Mood::returns, -0.98f, -0.35f, 3.5f},
                                    {40, Mood::browses, -0.35f, -0.35f, 0}}};

float eased(float from, float to, float at) { return glm::smoothstep(from, to, at); }

float seen_at(Mood mood, int number, float phase) {
    const float later = 0.12f * static_cast<float>(number);
    if (mood == Mood::flees) return 1 - eased(25.25f + later, 26.22f + later, phase);
    if (mood == Mood::returns) return eased(34 + later, 35.1f + later, phase);
    return mood == Mood::hides ? 0 : 1;
}

// The animals lower their heads at different times, and none does while wings can be heard.
int pose_at(const Hours& now, int number, float phase) {
    constexpr float hears = 22.8f, breath = 3.8f, grazes = 2.1f;
    if (now.strides > 0) return 2 + static_cast<int>(phase * now.strides + static_cast<float>(number)) % 2;
    if (phase >= hears && phase < day[3].from) return 1;
    return std::fmod(phase + 0.88f * static_cast<float>(number), breath) < grazes ? 0 : 1;
}

}

std::optional<Herd> Herd::in(const WorldChunkRecord& chunk, std::uint32_t seed) {
    constexpr int tries = 72, patience = 24;
    const bool mountains = chunk.biome == Biome::palecrown_peaks;
    if (!mountains && chunk.biome != Biome::everbloom_wilds) return {};
    Rng rng(static_cast<std::uint64_t>(seed) ^
            static_cast<std::uint64_t>(chunk.key.x * std::int64_t{73856093}) ^
            static_cast<std::uint64_t>(chunk.key.y * std::int64_t{19349663}) ^ 3820445u);
    std::optional<Herd> found;
    for (int i = 0; i < tries; ++i) {
        const int x = rng.range(9, 54), y = rng.range(9, 54);
        const Vec2 axis(1, rng.range(-1, 1));
        const bool at_start = chunk.key == Vec2i(0) && x < 35 && y < 22;
        if (at_start || !can_wander(chunk, {x, y}, axis)) continue;
        const bool sheltered = has_shelter(chunk, {x, y}, mountains ? Tile::rock : Tile::forest);
        if (!sheltered && (!mountains || found)) {
            if (mountains && i >= patience) break;
            continue;
        }
        found = Herd{.center = tile_center(first_tile(chunk.key) + Vec2i(x, y)),
                     .trail = axis * half_trail * tile_px,
                     .of_mountains = mountains};
        if (sheltered) break;
    }
    if (!found) return {};
    found->period = rng.range(46.0f, 55.0f) + (mountains ? 9.0f : 0.0f);
    found->offset = rng.range(0.0f, 7.0f);
    found->way = rng.next() % 2 == 1 ? -1.0f : 1.0f;
    return found;
}

Rect Herd::pasture() const {
    constexpr Vec2 herd(32, 20);  // around its centre, including the young
    const Vec2 reach = glm::abs(trail) + herd;
    return {center - reach, 2.0f * reach};
}

float Herd::phase(double seconds) const { return static_cast<float>(std::fmod(seconds + offset, period)); }

Herd::Animal Herd::animal(int number, float phase) const {
    std::size_t hour = day.size() - 1;
    while (phase < day[hour].from) --hour;
    const Hours& now = day[hour];
    const float until = hour + 1 < day.size() ? day[hour + 1].from : period;
    const float along = lerp(now.begins, now.ends, eased(now.from, until, phase));
    return {.at = glm::round(center + trail * (along * way) + beside[static_cast<std::size_t>(number)]),
            .pose = pose_at(now, number, phase),
            .faces_back = (way < 0) != (now.mood == Mood::flees),
            .seen = seen_at(now.mood, number, phase)};
}

std::optional<Herd::Dragon> Herd::dragon(float phase) const {
    constexpr float comes = 22, goes = 28, far = 215;
    if (phase < comes || phase >= goes) return {};
    const float share = (phase - comes) / (goes - comes);
    return Dragon{.at = center + Vec2(way * lerp(-far, far, share), 0),
                  .height = 48 + 17 * std::sin(pi * share),
                  .seen = std::min(eased(0, 0.15f, share), 1 - eased(0.8f, 1, share))};
}

}
