#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/atlas.hpp"
#include "game/land/worldgen/built_ground.hpp"
#include "tests/game/land/region.hpp"

#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <numeric>

// What the rest of the game relies on in every world. QF_SEEDS=200 checks more worlds than the usual few.
using namespace qf;

namespace {

constexpr const char* early_pool = "core.biome.everbloom_wilds,core.biome.gloamfen,core.biome.vesper_marches";
constexpr const char* no_marches =
    "core.biome.everbloom_wilds,core.biome.gloamfen,core.biome.palecrown_peaks,core.biome.umbral_depths";

class EveryWorld : public testing::TestWithParam<int> {
protected:
    EveryWorld()
        : seed(static_cast<std::uint32_t>(GetParam()) * 2654435761u + 1),
          pool(GetParam() % 4 == 1   ? early_pool
               : GetParam() % 4 == 3 ? no_marches
                                     : ""),
          region(seed, pool, {-6, -6}, {12, 12}),
          marches(pool != no_marches) {}

    bool standing_room(Vec2i at, int reach) const {
        return !everywhere({at.x - reach, at.y - reach, 2 * reach + 1, 2 * reach + 1},
                           [&](Vec2i tile) { return !region.open(tile); });
    }
    void start_is_open();
    void hamlet_and_town_have_their_ground();
    void bridge_leads_to_the_keep();
    void keep_and_temple_are_whole();
    void arenas_lie_in_their_biomes();
    void lairs_and_settlements_have_room();
    void land_has_what_hunts_need();
    void all_open_ground_is_joined();

    std::uint32_t seed;
    std::string pool;
    Region region;
    bool marches;
};

std::string show(Vec2i at) { return std::to_string(at.x) + "," + std::to_string(at.y); }

void EveryWorld::start_is_open() {
    EXPECT_TRUE(everywhere({-2, -2, 5, 5}, [&](Vec2i at) { return region.open(at); }));
    int open = 0;
    everywhere({-60, -60, 121, 121}, [&](Vec2i at) { return open += region.open(at), true; });
    EXPECT_GT(open, 121 * 121 * 60 / 100) << "room for the opening packs";

    bool shore = false;  // for the ferry's statue: open ground with water 24 pixels away
    for (int radius : {58, 76, 94})
        for (int i = 0; i < 16; ++i) {
            Vec2 at =
                Vec2(8, 8) + direction_at(static_cast<float>(i) * tau / 16) * static_cast<float>(radius);
            for (Vec2 step : {Vec2(24, 0), Vec2(-24, 0), Vec2(0, 24), Vec2(0, -24)})
                shore |= region.open(tile_of(at)) && region.tile(tile_of(at + step)) == Tile::water;
        }
    EXPECT_TRUE(shore);
    for (float heading : {0.24f, 0.79f}) {  // the first herbs, the first salt
        bool soft = false;
        for (int i = 0; i < 12; ++i)
            soft |= region.soft(tile_of(direction_at(heading + 0.04f * static_cast<float>(i)) *
                                        static_cast<float>(118 + 8 * i)));
        EXPECT_TRUE(soft);
    }
}

void EveryWorld::hamlet_and_town_have_their_ground() {
    auto hamlet = region.chunk({0, 0}).market_hamlet;
    auto town = region.chunk({1, -1}).frontier_town;
    ASSERT_TRUE(hamlet && town);
    auto buildable = [&](Vec2i at) { return region.buildable(at); };
    EXPECT_TRUE(everywhere({hamlet->x - 9, hamlet->y - 4, 19, 8}, buildable));
    EXPECT_EQ(region.tile({hamlet->x, hamlet->road_y}), Tile::road);
    Vec2i glade = Vec2i{hamlet->x, hamlet->y} - Vec2i{38, 10};
    EXPECT_TRUE(region.open(glade) && region.open(glade + Vec2i{2, -1}));
    EXPECT_TRUE(standing_room({hamlet->x, hamlet->y + 6}, 2));
    const WorldChunkRecord& home = region.chunk({0, 0});
    EXPECT_TRUE(
        trail_settlement::pick_site({0, 0}, seed, home.tiles, hamlet->plot().grown(5), home.entrances));

    Vec2i at = tile_of(town->site());
    EXPECT_TRUE(everywhere({at.x - 14, at.y - 6, 29, 13}, buildable));
    EXPECT_TRUE(region.open(at + Vec2i{0, 9}) && standing_room(at + Vec2i{7, 2}, 1) &&
                standing_room(at + Vec2i{-7, 2}, 1));
}

void EveryWorld::bridge_leads_to_the_keep() {
    for (const auto& chunk : region.chunks) {
        Vec2i origin = first_tile(chunk->key);
        if (!chunk->bridge) continue;
        EXPECT_EQ(chunk->biome, Biome::vesper_marches);
        EXPECT_TRUE(everywhere({origin.x + 46, origin.y + 29, 18, 7}, [&](Vec2i at) {
            return region.tile(at) == Tile::road;
        })) << show(chunk->key);
        EXPECT_EQ(region.tile(origin + Vec2i{42, 36}), Tile::grass)
            << "the roadside house at " << show(chunk->key);
    }
    EXPECT_EQ(region.chunk({1, 0}).bridge, marches);
    if (!marches) return;
    int avenue = 0;
    while (avenue < 32 && region.tile({64 + avenue, 0}) != Tile::road) ++avenue;
    EXPECT_LT(avenue, 32) << "there is no road to the town for the signpost";
    for (int x = 0; x < 46; ++x)
        EXPECT_EQ(region.tile({64 + x, worldgen::march_road(x)}), Tile::road) << "the wagon's road at " << x;
    EXPECT_TRUE(everywhere({64 + 38, 33, 8, 10}, [&](Vec2i at) { return region.open(at); }));
    EXPECT_EQ(region.tile({119, 20}), Tile::water);
    EXPECT_EQ(region.tile({119, 45}), Tile::water);
}

void EveryWorld::keep_and_temple_are_whole() {
    const WorldChunkRecord& keep = region.chunk({2, 0});
    EXPECT_EQ(keep.guarded_entrance.has_value(), marches);
    if (!marches) return;
    EXPECT_EQ(region.chunk({2, 1}).biome, Biome::veilbone_temple);
    const KeepSite& site = *keep.guarded_entrance;
    Vec2i origin{128, 0};
    EXPECT_EQ(region.tile(origin + Vec2i{site.x, site.y}), Tile::gate);
    EXPECT_FALSE(region.open(origin + Vec2i{9, 26}) || region.open(origin + Vec2i{9, 38}))
        << "the walls beside the gate";
    auto stands = [&](int x, int y, const std::array<int, 4>& land) {
        return region.open(origin + Vec2i{x, y}) &&
               TileRect{land[0], land[1], land[2], land[3]}.contains({x, y});
    };
    EXPECT_TRUE(stands(site.gx, site.gy, site.guardian_territory));
    EXPECT_TRUE(stands(site.bx, site.by, site.boss_territory));
    EXPECT_TRUE(stands(site.tx, site.ty, site.temple_territory));
    EXPECT_EQ(region.tile(origin + Vec2i{site.tx, site.ty}), Tile::temple_floor);
}

void EveryWorld::arenas_lie_in_their_biomes() {
    EXPECT_EQ(region.routes.regional_routes.size(), pool.empty() ? 5u : pool == no_marches ? 1u : 0u);
    for (auto [biome, route] : region.routes.regional_routes) {
        auto chunk = region.world.chunk({route[0], route[1]});
        auto clear = [&](Vec2i at) {
            Tile tile = chunk->tiles[index_in_chunk(at)];
            return tile == Tile::grass || tile == Tile::forest || tile == Tile::road;
        };
        EXPECT_EQ(chunk->biome, biome);
        EXPECT_TRUE(everywhere({22, 22, 21, 21}, clear)) << word_of(biome);
        EXPECT_FALSE(trail_settlement::candidate_chunk(chunk->key, seed));
        if (biome != Biome::palecrown_peaks) continue;
        ASSERT_TRUE(region.routes.palecrown_trail);
        const PalecrownTrailRecord& trail = *region.routes.palecrown_trail;
        EXPECT_EQ(Vec2i(trail.cx, trail.cy), chunk->key);
        EXPECT_EQ(Vec2i(trail.points[0][0], trail.points[0][1]), Vec2i(route[2], route[3]));
        for (const auto& point : trail.points) EXPECT_TRUE(clear({point[0], point[1]}));
    }
}

void EveryWorld::lairs_and_settlements_have_room() {
    bool beside_start = false;
    for (const auto& chunk : region.chunks) {
        for (const LairEntrance& lair : chunk->entrances) {
            Vec2i at = first_tile(chunk->key) + Vec2i{lair.x, lair.y};
            beside_start |= chebyshev_distance(chunk->key, {0, 0}) <= 1;
            EXPECT_TRUE(everywhere({at.x - 4, at.y - 4, 9, 9}, [&](Vec2i tile) { return region.open(tile); }))
                << show(at);
            EXPECT_FALSE(lair.id.starts_with("core.lair."));
        }
        for (const SightRecord& sight : chunk->sights) EXPECT_FALSE(sight.id.empty());
        EXPECT_TRUE(chunk->biome != Biome::eclipse_cliffs || !chunk->regional_legend.empty());
        bool at_sea = std::count(chunk->tiles.begin(), chunk->tiles.end(), Tile::water) > chunk_area / 3;
        if (!trail_settlement::candidate_chunk(chunk->key, seed) || chunk->key == Vec2i{0, 0} || at_sea)
            continue;
        EXPECT_TRUE(trail_settlement::pick_site(chunk->key, seed, chunk->tiles, {}, chunk->entrances))
            << show(chunk->key);
    }
    EXPECT_TRUE(beside_start);
}

void EveryWorld::land_has_what_hunts_need() {
    bool lake = false, loose_rock = false;
    everywhere({-256, -256, 512, 512}, [&](Vec2i at) {
        if (!lake && region.tile(at) == Tile::water)
            lake =
                everywhere({at.x, at.y, 8, 8}, [&](Vec2i tile) { return region.tile(tile) == Tile::water; });
        loose_rock |= region.tile(at) == Tile::grass && region.tile(at + Vec2i{1, 0}) == Tile::rock;
        return !(lake && loose_rock);
    });
    EXPECT_TRUE(lake && loose_rock);
}

// Splits all open ground into connected parts. A part that reaches the region's rim may be connected outside.
void EveryWorld::all_open_ground_is_joined() {
    int width = region.size.x * chunk_side, height = region.size.y * chunk_side;
    Vec2i corner = first_tile(region.low);
    std::vector<bool> fresh(static_cast<std::size_t>(width * height));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Vec2i at = corner + Vec2i{x, y};
            fresh[static_cast<std::size_t>(y * width + x)] = region.open(at) || region.tile(at) == Tile::gate;
        }
    struct Part {
        int size = 0;
        bool rim = false;
        Vec2i at;
    };
    std::vector<Part> parts;
    std::vector<int> waiting;
    for (int i = 0; i < width * height; ++i) {
        if (!fresh[static_cast<std::size_t>(i)]) continue;
        Part part{0, false, corner + Vec2i{i % width, i / width}};
        waiting.assign(1, i);
        fresh[static_cast<std::size_t>(i)] = false;
        while (!waiting.empty()) {
            int here = waiting.back(), x = here % width, y = here / width;
            waiting.pop_back();
            ++part.size;
            part.rim |= x == 0 || y == 0 || x == width - 1 || y == height - 1;
            auto visit = [&](bool inside, int next) {
                if (!inside || !fresh[static_cast<std::size_t>(next)]) return;
                fresh[static_cast<std::size_t>(next)] = false;
                waiting.push_back(next);
            };
            visit(x > 0, here - 1), visit(x < width - 1, here + 1);
            visit(y > 0, here - width), visit(y < height - 1, here + width);
        }
        parts.push_back(part);
    }
    auto largest = std::max_element(parts.begin(), parts.end(),
                                    [](const Part& a, const Part& b) { return a.size < b.size; });
    EXPECT_GT(largest->size, width * height / 2);
    for (const Part& part : parts)
        EXPECT_TRUE(part.rim || &part == &*largest)
            << part.size << " tiles are cut off at " << show(part.at) << ", seed " << seed;
}

int seeds() {
    const char* wanted = std::getenv("QF_SEEDS");
    return wanted ? std::max(1, std::atoi(wanted)) : 4;
}

}

TEST_P(EveryWorld, has_everything_that_the_game_relies_on) {
    for (const auto& chunk : region.chunks) {
        bool built = chunk->biome == Biome::duduzivor_keep || chunk->biome == Biome::veilbone_temple;
        EXPECT_TRUE(built || pool.empty() || pool.find(word_of(chunk->biome)) != std::string::npos);
    }
    start_is_open();
    hamlet_and_town_have_their_ground();
    bridge_leads_to_the_keep();
    keep_and_temple_are_whole();
    arenas_lie_in_their_biomes();
    lairs_and_settlements_have_room();
    land_has_what_hunts_need();
    all_open_ground_is_joined();
}

INSTANTIATE_TEST_SUITE_P(Seeds, EveryWorld, testing::Range(0, seeds()));

TEST(HuntWorld, does_not_depend_on_earlier_requests) {
    GeneratedWorld one(42), other(42), next(43);
    for (int x = -3; x < 3; ++x) one.window({x, 5}, {x, 6});
    Vec2i low{-1530, 979}, high{-1529, 980};
    auto window = one.window(low, high);
    EXPECT_EQ(*window, *other.window(low, high));
    EXPECT_EQ(window->chunks[3], *other.chunk(high));
    EXPECT_EQ(*one.chunk({0, 0}), other.window({-1, -1}, {1, 1})->chunks[4]);
    EXPECT_NE(one.chunk({0, 0})->tiles, next.chunk({0, 0})->tiles);
    EXPECT_NE(one.window({0, 0}, {0, 0})->regional_routes, next.window({0, 0}, {0, 0})->regional_routes);
    auto beyond = one.chunk({GeneratedWorld::farthest + 1, 0});
    EXPECT_TRUE(std::all_of(beyond->tiles.begin(), beyond->tiles.end(),
                            [](Tile tile) { return tile == Tile::rock; }));
}

// Peers on other machines must make the same world: this number may only change with the generator's version.
TEST(HuntWorld, still_generates_the_same_worlds) {
    std::uint32_t sum = 0;
    for (std::uint32_t seed : {0u, 4294967295u}) {
        GeneratedWorld world(seed);
        for (Vec2i key : {Vec2i{0, 0}, Vec2i{-7, 3}, Vec2i{12, -19}, Vec2i{-24, -25}})
            for (Tile tile : world.chunk(key)->tiles)
                sum = (sum ^ static_cast<std::uint32_t>(tile)) * 16777619u;
    }
    EXPECT_EQ(sum, 3689550697u);
}

// Twelve seeds in a row start with twelve different scenes: of the water, stone and walls in one, at least a
// third is elsewhere in any other.
TEST(Landing, twelve_consecutive_worlds_have_different_starts) {
    std::vector<std::vector<Tile>> pictures;
    for (std::uint32_t seed = 100; seed < 112; ++seed) {
        const Region region(seed, early_pool, {-1, -1}, {2, 2});
        everywhere({-24, -13, 49, 27}, [&, &picture = pictures.emplace_back()](Vec2i at) {
            const Tile tile = region.tile(at);
            const bool plain = tile == Tile::grass || tile == Tile::forest || tile == Tile::road;
            picture.push_back(plain ? Tile::grass : tile);
            return true;
        });
    }
    for (std::size_t i = 0; i < pictures.size(); ++i)
        for (std::size_t k = 0; k < i; ++k) {
            int all = 0, alike = 0;
            for (std::size_t at = 0; at < pictures[i].size(); ++at) {
                const Tile one = pictures[i][at], other = pictures[k][at];
                all += one != Tile::grass || other != Tile::grass;
                alike += one != Tile::grass && one == other;
            }
            EXPECT_LT(3 * alike, 2 * all) << 100 + k << " and " << 100 + i;
        }
}

// The land has large countries and small ones, uneven borders, ice on one side, and a long river.
TEST(Atlas, has_varied_lakes_rivers_and_borders) {
    constexpr int half = 32;
    for (std::uint32_t seed : {1u, 5u, 9u}) {
        worldgen::Atlas atlas(seed, "", true);
        std::map<std::pair<int, int>, Biome> fresh;
        int longest_river = 0, border = 0, straight_runs = 0, ice_ahead = 0, ice_behind = 0;
        Vec2i cold = atlas.realm.towards(0);
        for (int y = -half; y < half; ++y)
            for (int x = -half; x < half; ++x) {
                Vec2i at{x, y};
                Biome here = atlas.climate.biome(at), above = atlas.climate.biome(at - Vec2i{0, 1});
                fresh[{x, y}] = here;
                if (here == Biome::palecrown_peaks) ++(x * cold.x + y * cold.y > 0 ? ice_ahead : ice_behind);
                bool parted = here != above,
                     before = atlas.climate.biome(at - Vec2i{1, 0}) != atlas.climate.biome(at - Vec2i{1, 1});
                border += parted;
                straight_runs += parted && !before;
                int length = 0;
                for (Vec2i down = atlas.rivers.downstream(at); down != at; ++length)
                    at = down, down = atlas.rivers.downstream(at);
                longest_river = std::max(longest_river, length);
            }
        int largest = 0, small = 0;
        while (!fresh.empty()) {
            auto [first, biome] = *fresh.begin();
            std::vector<std::pair<int, int>> country{first};
            fresh.erase(first);
            for (std::size_t i = 0; i < country.size(); ++i)
                for (Vec2i step : worldgen::edge_neighbours) {
                    auto next = fresh.find({country[i].first + step.x, country[i].second + step.y});
                    if (next == fresh.end() || next->second != biome) continue;
                    country.push_back(next->first);
                    fresh.erase(next);
                }
            largest = std::max(largest, static_cast<int>(country.size()));
            small += country.size() < 30;
        }
        EXPECT_GT(largest, 200);
        EXPECT_GT(small, 10);
        EXPECT_GT(longest_river, 15);
        EXPECT_LT(border, 2 * straight_runs) << "on average, borders run straight for two chunks or more";
        EXPECT_GT(ice_ahead, 2 * ice_behind);
    }
}

TEST(WorldWindow, is_restored_from_json_without_damaged_chunks) {
    WorldWindow window = *GeneratedWorld(7).window({0, -1}, {2, 0});
    std::string document = to_document(window);
    EXPECT_EQ(read_window(document), window);

    EXPECT_FALSE(read_window("{}"));
    EXPECT_FALSE(read_window("no JSON"));
    EXPECT_EQ(read_window(R"({"chunks": [{"cx": 0, "cy": 0, "tiles": [1, 2, 3]}]})")->chunks.size(), 0u);
    std::size_t first_tile = document.find("\"tiles\":[") + 9;
    document.replace(first_tile, 1, "77");
    EXPECT_EQ(read_window(document)->chunks.size(), window.chunks.size() - 1);
}
