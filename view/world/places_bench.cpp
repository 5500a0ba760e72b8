#include "view/world/places_bench.hpp"

#include "game/land/generated_world.hpp"
#include "game/land/herd.hpp"

#include <cstdio>

namespace qf::bench {

namespace {

constexpr int farthest = 40;            // chunks that are searched, ring by ring
constexpr Vec2i picture_tiles{50, 28};  // that a picture shows

std::string short_name(Biome biome) {
    std::string id(words<Biome>[static_cast<std::size_t>(biome)]);
    return id.substr(id.rfind('.') + 1);
}

// The nearest chunk that has its own country to its right and below; near the start, any chunk of that
// country.
Vec2i heart_of(GeneratedWorld& land, Biome biome) {
    auto lies_in = [&](Vec2i key) { return land.chunk(key)->biome == biome; };
    for (int ring = 0; ring < farthest; ++ring)
        for (int i = -ring; i <= ring; ++i)
            for (Vec2i key : {Vec2i{i, -ring}, {i, ring}, {-ring, i}, {ring, i}})
                if (lies_in(key) && (ring < 4 || (lies_in(key + Vec2i{1, 0}) && lies_in(key + Vec2i{0, 1}))))
                    return key;
    return {0, 0};
}

// How much a picture there would show: some of everything, and most of the wanted tile.
float worth(const Tiles& tiles, Vec2i corner, Tile wanted) {
    std::array<float, tile_kinds> shares{};
    for (int y = 0; y < picture_tiles.y; ++y)
        for (int x = 0; x < picture_tiles.x; ++x)
            shares[static_cast<std::size_t>(tiles[index_in_chunk(corner + Vec2i{x, y})])] +=
                1.0f / static_cast<float>(picture_tiles.x * picture_tiles.y);
    float sum = 2 * std::min(shares[static_cast<std::size_t>(wanted)], 0.4f);
    for (float share : shares) sum += std::min(share, 0.2f);
    return sum;
}

Vec2 finest_view(GeneratedWorld& land, Vec2i key, Tile wanted) {
    float best = -1;
    Vec2i found{0, 0};
    for (int y = 0; y <= chunk_side - picture_tiles.y; y += 4)
        for (int x = 0; x <= chunk_side - picture_tiles.x; x += 2)
            if (float here = worth(land.chunk(key)->tiles, {x, y}, wanted); here > best)
                best = here, found = {x, y};
    return tile_center(first_tile(key) + found + picture_tiles / 2);
}

Vec2 lake_shore(GeneratedWorld& land) {
    for (int ring = 0; ring < farthest; ++ring)
        for (int i = -ring; i <= ring; ++i)
            for (Vec2i key : {Vec2i{i, -ring}, {i, ring}, {-ring, i}, {ring, i}}) {
                auto chunk = land.chunk(key);
                auto water = std::ranges::count(chunk->tiles, Tile::water);
                if (chunk->biome == biomes::default_biome && water > chunk_area / 4 && water < chunk_area / 2)
                    return finest_view(land, key, Tile::water);
            }
    return {0, 0};
}

// Returns the arena of that country's legend, or the nearest one, because only far countries have a legend.
Vec2 arena_in(GeneratedWorld& land, std::string_view country) {
    const auto arenas = land.window({0, 0}, {0, 0})->regional_routes;
    const auto nearest = std::ranges::min_element(arenas, {}, [&](const auto& arena) {
        const int far = std::max(std::abs(arena.second[0]), std::abs(arena.second[1]));
        return short_name(arena.first) == country ? -1 : far;
    });
    if (nearest == arenas.end()) return {0, 0};
    const auto [x, y, tile_x, tile_y] = nearest->second;
    return tile_center(first_tile({x, y}) + Vec2i{tile_x, tile_y});
}

// Returns the nearest herd of grazing animals in a country.
Vec2 nearest_herd(GeneratedWorld& land, std::uint32_t seed, Biome country) {
    for (int ring = 0; ring < farthest; ++ring)
        for (int i = -ring; i <= ring; ++i)
            for (Vec2i key : {Vec2i{i, -ring}, {i, ring}, {-ring, i}, {ring, i}})
                if (const auto chunk = land.chunk(key); chunk->biome == country)
                    if (const std::optional<Herd> herd = Herd::in(*chunk, seed)) return herd->center;
    return {0, 0};
}

}

std::span<const std::string> sights() {
    static const std::vector<std::string> all = [] {
        std::vector<std::string> names{"start", "lake", "hamlet", "town", "arena"};
        for (int i = 0; i < biome_count; ++i) names.push_back(short_name(static_cast<Biome>(i)));
        return names;
    }();
    return all;
}

Vec2 place_of_sight(std::string_view name, std::uint32_t seed) {
    GeneratedWorld land(seed);
    if (name == "lake") return lake_shore(land);
    if (name == "hamlet")
        if (auto hamlet = land.chunk({0, 0})->market_hamlet) return hamlet->site();
    if (name == "town")
        if (auto town = land.chunk({1, -1})->frontier_town) return town->site();
    if (name == "deer") return nearest_herd(land, seed, Biome::everbloom_wilds);
    if (name == "ibexes") return nearest_herd(land, seed, Biome::palecrown_peaks);
    if (constexpr std::string_view arena = "arena"; name.ends_with(arena))
        return arena_in(land, name.substr(0, std::max(name.size(), arena.size() + 1) - arena.size() - 1));
    for (int i = 0; i < biome_count; ++i) {
        auto biome = static_cast<Biome>(i);
        if (short_name(biome) != name) continue;
        Vec2i key = heart_of(land, biome);
        bool built = biome == Biome::duduzivor_keep || biome == Biome::veilbone_temple;
        return built ? Vec2(key * chunk_size) + Vec2(chunk_size / 2) : finest_view(land, key, Tile::grass);
    }
    return {0, 0};
}

Vec2 wanted_place(const Arguments& given, Vec2 otherwise) {
    Vec2 at = otherwise;
    if (std::sscanf(given.option("at").c_str(), "%f,%f", &at.x, &at.y) == 2)
        at *= static_cast<float>(tile_size);
    return given.has("in") ? place_of_sight(given.option("in"), given.seed()) : at;
}

const HousePlan* nearest_house(const World& world, Vec2 at) {
    const HousePlan* nearest = nullptr;
    auto far = [at](const HousePlan& house) { return glm::distance(house.front.place, at); };
    for (const auto& chunk : world.chunks())
        for (const HousePlan& house : chunk->houses)
            if (!nearest || far(house) < far(*nearest)) nearest = &house;
    return nearest;
}

Lookout::Lookout(const Canvas& canvas, const Arguments& given, Vec2 place, double usual_zoom)
    : streamer(jobs, {.forced_seed = given.seed(), .boot_position = place}),
      view((streamer.boot_now(), streamer.world())),
      camera{place, static_cast<float>(given.number("zoom", usual_zoom)), canvas.size(),
             canvas.window_scale()},
      day_s(day_s_at_hour(given.number("hour", 12))) {
    camera.snap();
}

}
