#include "game/land/fen_ruins.hpp"
#include "game/land/generated_world.hpp"
#include "game/land/prepare_chunk.hpp"
#include "game/land/scatter.hpp"
#include "game/land/settle.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

using namespace qf;

namespace {

// A chunk of one kind of ground, far from the start.
Chunk land_of(Biome biome, Tile tile, Vec2i key = {5, 9}) {
    Chunk chunk;
    chunk.key = key;
    chunk.biome = biome;
    chunk.tiles.fill(tile);
    chunk.rim_above.fill(tile), chunk.rim_below.fill(tile), chunk.rim_left.fill(tile),
        chunk.rim_right.fill(tile);
    return chunk;
}

Tile& tile_of_chunk(Chunk& chunk, int x, int y) {
    return chunk.tiles[static_cast<std::size_t>(y * chunk_side + x)];
}

int count(const Chunk& chunk, PropKind kind) {
    return static_cast<int>(std::ranges::count(chunk.dressing.props, kind, &Prop::kind));
}

Vec2i local_tile_of(const Chunk& chunk, Vec2 foot) { return tile_of(foot) - first_tile(chunk.key); }

}

TEST(Scatter, places_the_plants_of_the_country) {
    Chunk wood = land_of(Biome::everbloom_wilds, Tile::forest),
          meadow = land_of(Biome::everbloom_wilds, Tile::grass);
    scatter_scenery(wood, 1), scatter_scenery(meadow, 1);
    EXPECT_GT(count(wood, PropKind::tree_a), 60);
    EXPECT_GT(count(wood, PropKind::tree_b), 60);
    EXPECT_GT(count(wood, PropKind::bush), 40);
    EXPECT_LT(count(meadow, PropKind::tree_a), 8) << "only here and there";
    EXPECT_EQ(count(meadow, PropKind::rock), 0);
    EXPECT_GT(meadow.dressing.flowers.size(), 5u);
    EXPECT_EQ(meadow.dressing.grass.size(), 256u);
    EXPECT_EQ(wood.dressing.grass.size(), 0u);

    Chunk again = land_of(Biome::everbloom_wilds, Tile::forest);
    scatter_scenery(again, 2);
    ASSERT_EQ(again.dressing.props.size(), wood.dressing.props.size())
        << "another seed changes looks, not places";
    int alike = 0;
    for (std::size_t i = 0; i < again.dressing.props.size(); ++i) {
        EXPECT_EQ(again.dressing.props[i].foot, wood.dressing.props[i].foot);
        alike += again.dressing.props[i].variant == wood.dressing.props[i].variant;
    }
    EXPECT_LT(alike, static_cast<int>(again.dressing.props.size()) / 2);
}

// A grove should have a character, not an even mix of plants, and never be a carpet of lights.
TEST(Scatter, gives_every_grove_a_main_species) {
    for (int i = 0; i < 10; ++i) {
        const auto biome = static_cast<Biome>(i);
        std::map<PropKind, int> total;
        int low = 0, pure = 0, groves = 0;
        for (int x = 0; x < 12; ++x) {
            Chunk land = land_of(biome, Tile::grass, {x + 4, 7});
            for (int y = 0; y < chunk_side; ++y)
                for (int column = 0; column < 32; ++column) tile_of_chunk(land, column, y) = Tile::forest;
            scatter_scenery(land, 1);
            low += static_cast<int>(land.dressing.undergrowth.size());
            std::map<std::pair<int, int>, std::array<int, 2>> by_grove;
            for (const Prop& prop : land.dressing.props) {
                ++total[prop.kind];
                Vec2i grove = local_tile_of(land, prop.foot) / 12;
                if (prop.kind <= PropKind::tree_b)
                    ++by_grove[{grove.x, grove.y}][prop.kind == PropKind::tree_b];
            }
            for (const auto& [place, trees] : by_grove) {
                if (trees[0] + trees[1] < 4) continue;
                ++groves;
                pure += std::min(trees[0], trees[1]) * 5 <= trees[0] + trees[1];
            }
        }
        const int lights = total[PropKind::glowshroom];
        total.erase(PropKind::glowshroom);
        const int most = std::ranges::max(total | std::views::values);
        EXPECT_LT(lights, std::max(most, low)) << word_of(biome);
        EXPECT_GE(pure * 3, groves * 2) << word_of(biome);
    }
}

TEST(Scatter, considers_rock_but_not_water_beyond_the_border) {
    Chunk beside_rock = land_of(Biome::everbloom_wilds, Tile::grass), beside_water = beside_rock;
    beside_rock.rim_left.fill(Tile::rock);
    beside_water.rim_left.fill(Tile::water);
    scatter_scenery(beside_rock, 1), scatter_scenery(beside_water, 1);
    EXPECT_GT(count(beside_rock, PropKind::rock), 0);
    for (const Prop& prop : beside_rock.dressing.props)
        EXPECT_TRUE(prop.kind != PropKind::rock ||
                    (prop.loose && local_tile_of(beside_rock, prop.foot).x == 0));
    EXPECT_EQ(count(beside_water, PropKind::lake_reeds), 0);

    for (int y = 0; y < chunk_side; ++y) tile_of_chunk(beside_water, 20, y) = Tile::water;
    beside_water.dressing = {};
    scatter_scenery(beside_water, 1);
    EXPECT_GT(count(beside_water, PropKind::lake_reeds), 5);
}

TEST(Scatter, keeps_the_start_and_entrances_open) {
    Chunk start = land_of(Biome::everbloom_wilds, Tile::forest, {0, 0});
    start.entrances.push_back({"lair", 40, 40});
    scatter_scenery(start, 1);
    ASSERT_FALSE(start.dressing.props.empty());
    for (const Prop& prop : start.dressing.props) {
        EXPECT_GE(glm::length(prop.foot), 48);
        const Vec2i from_lair = local_tile_of(start, prop.foot) - Vec2i(40, 40);
        EXPECT_GE(glm::length(Vec2(from_lair)), 5);
        EXPECT_FALSE(from_lair.x == 0 && from_lair.y > 0 && from_lair.y < 9)
            << "it hides hunters in front of the entrance";
    }
}

TEST(Scatter, keeps_shelters_apart) {
    int shelters = 0;
    for (int x = 2; x < 40; ++x) {
        Chunk marches = land_of(Biome::vesper_marches, Tile::grass, {x, 3});
        scatter_scenery(marches, 1);
        shelters += static_cast<int>(marches.houses.size());
        EXPECT_TRUE(marches.dressing.rooks) << "they perch on the one beside the road";
        for (const HousePlan& house : marches.houses) {
            EXPECT_TRUE(std::ranges::none_of(
                marches.dressing.props, [&](const Prop& prop) { return house.bounds.contains(prop.foot); }));
            for (const HousePlan& other : marches.houses)
                EXPECT_TRUE(&other == &house || !other.bounds.overlaps(house.bounds));
        }
    }
    EXPECT_GT(shelters, 38) << "one stands beside the road of every chunk";
}

TEST(Scatter, keeps_the_entrance_of_a_lair_open) {
    Chunk meadow;
    Vec2i key{1, 3};
    while (meadow.houses.size() < 2) {
        key.x++;
        meadow = land_of(Biome::vesper_marches, Tile::grass, key);
        scatter_scenery(meadow, 1);
    }
    const HousePlan house = meadow.houses[1];
    const Vec2i beside = local_tile_of(meadow, {house.bounds.end().x + 40, house.front.place.y});
    Chunk with_lair = land_of(Biome::vesper_marches, Tile::grass, key);
    with_lair.entrances.push_back({"lair", beside.x, beside.y});
    scatter_scenery(with_lair, 1);
    EXPECT_TRUE(std::ranges::none_of(with_lair.houses,
                                     [&](const HousePlan& other) { return other.key == house.key; }));
}

TEST(FenRuins, keep_a_distance_from_each_other_and_from_trees) {
    constexpr std::uint32_t seed = 77;
    std::set<FenRuin::Form> forms;
    for (int x = 0; x < 12; ++x) {
        Chunk fen = land_of(Biome::gloamfen, Tile::forest, {x, -4});
        scatter_scenery(fen, seed);
        for (const FenRuin& ruin : fen.dressing.ruins) {
            forms.insert(ruin.form);
            for (const FenRuin& other : fen.dressing.ruins) {
                Vec2 apart = glm::abs(other.foot - ruin.foot);
                EXPECT_TRUE(&other == &ruin || std::max(apart.x, apart.y) >= 9 * tile_size);
            }
            for (const Prop& prop : fen.dressing.props)
                EXPECT_FALSE(is_tree(prop.kind) && fen_ruins::clearing(ruin).contains(prop.foot));
        }
    }
    EXPECT_EQ(forms.size(), 5u);
}

TEST(Settle, builds_a_deck_only_on_blocked_ground) {
    Chunk meadow = land_of(Biome::everbloom_wilds, Tile::grass);
    Vec2 place = tile_center(first_tile(meadow.key) + Vec2i(30, 30));
    build_house(meadow, {HouseKind::wayhouse, place});
    for (int x = 0; x < chunk_side; ++x) tile_of_chunk(meadow, x, 31) = Tile::water;
    build_house(meadow, {HouseKind::wayhouse, place});
    EXPECT_EQ(meadow.houses[0].porch, Rect{});
    EXPECT_TRUE(meadow.houses[1].porch.contains(place + Vec2(0, 4)));
}

TEST(Settle, gives_neighbouring_houses_different_looks) {
    auto pair = [](Vec2i key) {
        Chunk chunk = land_of(Biome::everbloom_wilds, Tile::grass, key);
        chunk.trail_center = Vec2i{30, 30};
        build_settlements(chunk, 1);
        return std::pair(chunk.houses[0].front.look, chunk.houses[1].front.look);
    };
    EXPECT_NE(pair({9, -7}).first, pair({9, -7}).second);
    for (Vec2i next : {Vec2i{4, 0}, Vec2i{0, 4}, Vec2i{4, 4}, Vec2i{-4, 4}})
        EXPECT_NE(pair(Vec2i{9, -7} + next), pair({9, -7}));
}

TEST(Dress, furnishes_the_first_settlements) {
    GeneratedWorld source(7, "core.biome.everbloom_wilds,core.biome.vesper_marches");
    std::optional<WorldWindow> around = source.window({-1, -2}, {2, 1});
    ASSERT_TRUE(around);
    std::unique_ptr<Chunk> home = dress(*around, {0, 0}, true), town = dress(*around, {1, -1}, true);
    auto houses = [](const Chunk& chunk, HouseKind kind) {
        return std::ranges::count_if(chunk.houses,
                                     [&](const HousePlan& house) { return house.front.kind == kind; });
    };
    EXPECT_TRUE(std::ranges::any_of(home->dressing.yards, [](const Furniture& piece) {
        return piece.kind == Furnishing::way_lamp && glm::length(piece.foot) < 2 * tile_size;
    })) << "there is a lamp at the start of the first road";
    EXPECT_EQ(houses(*home, HouseKind::dyer), 1);
    EXPECT_EQ(houses(*home, HouseKind::trail_lodge), 1);
    EXPECT_EQ(houses(*town, HouseKind::annex), 2);
    EXPECT_EQ(houses(*town, HouseKind::watch_hall), 1);
    EXPECT_EQ(home->foundations.size(), 3u);
    EXPECT_EQ(home->country({1, -1}), town->biome);
    EXPECT_TRUE(dress(*around, {1, 0}, true)->dressing.town_sign);
    EXPECT_EQ(houses(*dress(*around, {0, 0}, false), HouseKind::trail_lodge), 0);
}

TEST(Dress, puts_no_fields_or_fences_on_ruins) {
    constexpr std::uint32_t first = 3758950802;  // some of these would otherwise have a field around ruins
    int ruins = 0, plots = 0;
    for (std::uint32_t seed = first; seed < first + 8; ++seed) {
        GeneratedWorld source(seed,
                              "core.biome.everbloom_wilds,core.biome.gloamfen,core.biome.vesper_marches");
        const std::optional<WorldWindow> around = source.window({-1, -1}, {1, 1});
        ASSERT_TRUE(around);
        const std::unique_ptr<Chunk> home = dress(*around, {0, 0}, true);
        ruins += static_cast<int>(home->dressing.ruins.size());
        for (const Furniture& piece : home->dressing.yards) {
            if (piece.kind != Furnishing::crops && piece.kind != Furnishing::fence_down) continue;
            ++plots;
            for (const FenRuin& ruin : home->dressing.ruins)
                EXPECT_FALSE(fen_ruins::clearing(ruin).contains(piece.foot)) << "seed " << seed;
        }
    }
    EXPECT_GT(std::min(ruins, plots), 8);
}
