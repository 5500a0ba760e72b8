#include "engine/bench/bench.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/png.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/land/generated_world.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <fmt/format.h>

// Can players see what blocks them? Looks at bare land in every country, tile by tile, and prints how bright
// and how rough blocked tiles, open ground and ways are, and how much they differ: 1 is as much as tiles of
// one kind differ among themselves. Below that, newcomers walk into rocks.
//
//     workbench blocked --seed 7 --out FOLDER                 with a picture of each place
//     workbench blocked gloamfen umbral_depths --views 1      looks at one place in each of these
namespace qf {

namespace {

constexpr float least = 1.0f;   // how much blocked tiles must differ from others
constexpr int farthest = 24;    // chunks that are searched, ring by ring
constexpr Vec2i shown{80, 44};  // tiles, with one pixel of the window to one of the world

enum Kind { blocked, ground, way };

std::optional<Kind> kind_of(Tile tile) {
    if (blocks_air(tile)) return blocked;
    if (tile == Tile::road) return way;
    return tile == Tile::water ? std::nullopt : std::optional(ground);
}

// Chunks with many blocked and many open tiles, the nearest first.
std::vector<Vec2i> telling_chunks(GeneratedWorld& land, Biome biome, std::size_t views) {
    std::vector<Vec2i> found;
    auto look_at = [&](Vec2i key) {
        auto chunk = land.chunk(key);
        const auto solid = std::ranges::count_if(chunk->tiles, blocks_air);
        if (chunk->biome == biome && solid > chunk_area / 14 && solid < chunk_area * 2 / 3)
            found.push_back(key);
    };
    for (int ring = 1; ring < farthest && found.size() < views; ++ring)
        for (int i = -ring; i < ring; ++i)
            for (Vec2i key : {Vec2i{i, -ring}, {ring, i}, {-i, ring}, {-ring, -i}})
                if (found.size() < views) look_at(key);
    return found;
}

// The mean and the spread over all tiles of one kind: how bright they are, how much contrast they have (both
// 0 to 255), and how fine their pattern is: boulders about 60, cobbles and grass 100 and more.
struct Looks {
    glm::vec3 sum{0}, squares{0};
    float tiles = 0;

    void add(glm::vec3 look) { sum += look, squares += look * look, ++tiles; }
    glm::vec3 mean() const { return sum / std::max(tiles, 1.0f); }
    glm::vec3 variance() const { return squares / std::max(tiles, 1.0f) - mean() * mean(); }
};
using Figures = std::array<Looks, 3>;

float apart(const Looks& a, const Looks& b) {
    const glm::vec3 off = a.mean() - b.mean(), spread = (a.variance() + b.variance()) * 0.5f + 1.0f;
    return std::sqrt(glm::dot(off, off / spread));
}

glm::vec3 look_of(const Pixels& picture, Vec2i corner) {
    auto light = [&](int x, int y) {
        const Color color = picture.at(corner.x + x, corner.y + y);
        return 255 * (0.3f * color.r + 0.59f * color.g + 0.11f * color.b);
    };
    float sum = 0, squares = 0, steps = 0;
    for (int y = 0; y < tile_size; ++y)
        for (int x = 0; x < tile_size; ++x) {
            const float here = light(x, y);
            sum += here, squares += here * here;
            steps += std::abs(here - light(x - (x > 0), y)) + std::abs(here - light(x, y - (y > 0)));
        }
    constexpr float pixels = tile_size * tile_size;
    const float mean = sum / pixels, contrast = std::sqrt(std::max(squares / pixels - mean * mean, 0.0f));
    return {mean, contrast, 100 * steps / pixels / std::max(contrast, 1.0f)};
}

// Removes trees, houses and plants, which would hide the ground.
void bare(World& world) {
    for (const auto& chunk : world.chunks())
        chunk->dressing = {}, chunk->houses.clear(), chunk->foundations.clear(), chunk->entrances.clear();
}

void look_around(Jobs& jobs, Renderer& renderer, std::uint32_t seed, Vec2i key, std::array<Figures, 2>& into,
                 const std::string& picture_name) {
    const Vec2i middle = first_tile(key) + chunk_side / 2, first = middle - shown / 2;
    WorldStreamer streamer(jobs, {.forced_seed = seed, .boot_position = tile_corner(middle)});
    streamer.boot_now();
    bare(streamer.world());
    WorldView view(streamer.world());
    for (std::size_t night = 0; night < into.size(); ++night) {
        Canvas& canvas = renderer.begin({});
        const Camera camera{tile_corner(middle), 0.5f, canvas.size(), canvas.window_scale()};
        view.draw(canvas, camera, day_s_at_hour(night ? 23.5 : 12));
        renderer.end();
        const Pixels picture = renderer.read();
        if (!picture_name.empty()) write_png(picture_name + (night ? "_night.png" : "_noon.png"), picture);
        for (int y = 1; y < shown.y - 1; ++y)
            for (int x = 0; x < shown.x; ++x)
                if (auto kind = kind_of(streamer.world().tile_at(tile_center(first + Vec2i{x, y}))))
                    into[night][*kind].add(
                        look_of(picture, Vec2i{x, y} * tile_size + (picture.size - shown * tile_size) / 2));
    }
}

bool is_wanted(const Arguments& given, std::string_view country) {
    for (std::size_t i = 0; i < given.word_count(); ++i)
        if (given.word(i) == country) return true;
    return given.word_count() == 0;
}

int show_what_blocks(const Arguments& given) {
    Offscreen offscreen;
    if (!offscreen) return 1;
    Jobs jobs;
    Renderer renderer;
    GeneratedWorld land(given.seed());
    const auto views = static_cast<std::size_t>(given.number("views", 3));
    int faults = 0;
    fmt::print("{:<22}{:<7}{:>13}{:>13}{:>13}{:>16}{:>12}\n", "light/contrast/grain", "", "blocked", "ground",
               "ways", "from ground", "from ways");
    for (int i = 0; i < biome_count; ++i) {
        std::array<Figures, 2> figures;
        const std::string_view name = words<Biome>[static_cast<std::size_t>(i)].substr(11);
        if (!is_wanted(given, name)) continue;
        for (Vec2i key : telling_chunks(land, static_cast<Biome>(i), views))
            look_around(
                jobs, renderer, given.seed(), key, figures,
                given.has("out") ? fmt::format("{}/{}_{}_{}", given.option("out"), name, key.x, key.y) : "");
        for (std::size_t night = 0; night < figures.size(); ++night) {
            const auto& [solid, open, road] = figures[night];
            if (solid.tiles == 0) continue;
            auto look = [](const Looks& looks) {
                return fmt::format("{:.0f}/{:.0f}/{:.0f}", looks.mean().x, looks.mean().y, looks.mean().z);
            };
            const float from_ground = apart(solid, open), from_ways = apart(solid, road);
            const bool weak = from_ground < least || (road.tiles > 50 && from_ways < least);
            faults += weak;
            fmt::print("{:<22}{:<7}{:>13}{:>13}{:>13}{:>16.2f}{:>12.2f}{}\n", name, night ? "night" : "noon",
                       look(solid), look(open), look(road), from_ground, from_ways,
                       weak ? "  too similar" : "");
        }
    }
    return faults ? 1 : 0;
}

const bench::Command command{"blocked",
                             "[COUNTRY ...] [--views 3] [--out FOLDER]  measures how clearly blocked "
                             "ground differs from open ground",
                             show_what_blocks};

}

}
