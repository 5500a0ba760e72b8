#include "screens/title/courtyard_land.hpp"

#include "engine/base/hash.hpp"

namespace qf {

namespace {

constexpr Vec2 yard_reach{132, 74};  // from the fire to where the paving ends

// 0 at the fire, 1 where the paving ends.
float distance_of(Vec2 from_fire) { return glm::length(from_fire / yard_reach); }

bool is_path(Vec2 from_fire) {
    bool north = std::abs(from_fire.x - 4) < 22 && from_fire.y < 0;
    bool east = std::abs(from_fire.y - 44) < 20 && from_fire.x > 0;
    return north || east;
}

Tile tile_for(Vec2 from_fire) {
    if (distance_of(from_fire) < 1 || is_path(from_fire)) return Tile::road;
    return distance_of(from_fire) > 2.1f ? Tile::forest : Tile::grass;
}

float chance(Vec2i at, int salt) { return static_cast<float>(_speck(at.x, at.y, salt)); }

// Tufts and flowers wherever nobody walks.
void sow(Chunk& chunk) {
    for (int y = 0; y < chunk_side; ++y)
        for (int x = 0; x < chunk_side; ++x) {
            Vec2i tile{x, y};
            if (chunk.tiles[index_in_chunk(tile)] == Tile::road) continue;
            Vec2 foot = tile_corner(tile) + glm::round(Vec2(chance(tile, 11), chance(tile, 12)) * 15.0f);
            float kind = chance(tile, 13);
            if (kind < 0.62f) chunk.dressing.grass.push_back(foot);
            if (kind > 0.965f) chunk.dressing.flowers.push_back(foot);
        }
}

void build(Chunk& chunk) {
    auto house = [&](HouseKind kind, Vec2 place) {
        chunk.houses.emplace_back(HouseFront{.kind = kind, .place = courtyard_fire + place});
    };
    house(HouseKind::dyer, {-118, -72});
    house(HouseKind::watch_hall, {118, -78});

    auto put = [&](Fixture::Kind kind, Vec2 place, int faction = 0) {
        chunk.dressing.fixtures.push_back(
            {kind, static_cast<std::uint8_t>(faction), courtyard_fire + place, 1});
    };
    put(Fixture::Kind::well, {-150, -8});
    put(Fixture::Kind::stall, {172, 8}, 2);
    put(Fixture::Kind::crate, {142, 12});
    put(Fixture::Kind::crate, {-52, -66});
    put(Fixture::Kind::crate, {-40, -62});
    put(Fixture::Kind::post, {-34, -104}, 0);
    put(Fixture::Kind::post, {42, -104}, 2);
}

void plant(Chunk& chunk) {
    struct Plant {
        PropKind kind;
        int variant;
        Vec2 place;
    };
    constexpr std::array plants{
        Plant{PropKind::tree_a, 0, {-205, -60}},    Plant{PropKind::tree_b, 1, {-6, -168}},
        Plant{PropKind::tree_a, 2, {-190, 96}},     Plant{PropKind::tree_b, 0, {-118, 140}},
        Plant{PropKind::tree_a, 3, {160, 150}},     Plant{PropKind::tree_b, 2, {206, 120}},
        Plant{PropKind::tree_a, 1, {60, 172}},      Plant{PropKind::bush, 0, {-78, 96}},
        Plant{PropKind::bush, 2, {112, 98}},        Plant{PropKind::glowshroom, 0, {-134, 62}},
        Plant{PropKind::glowshroom, 1, {-146, 70}}, Plant{PropKind::glowshroom, 2, {88, 112}},
        Plant{PropKind::rock, 1, {-96, 84}},
    };
    for (const Plant& plant : plants)
        chunk.dressing.props.push_back({.kind = plant.kind,
                                        .variant = static_cast<std::uint8_t>(plant.variant),
                                        .age = 0.8f,
                                        .foot = courtyard_fire + plant.place});
}

}

std::unique_ptr<Chunk> courtyard_land() {
    auto chunk = std::make_unique<Chunk>();
    for (int y = 0; y < chunk_side; ++y)
        for (int x = 0; x < chunk_side; ++x)
            chunk->tiles[index_in_chunk({x, y})] = tile_for(tile_center({x, y}) - courtyard_fire);
    for (Tile& tile : chunk->rim_above) tile = Tile::forest;
    for (Tile& tile : chunk->rim_below) tile = Tile::forest;
    chunk->rim_left.fill(Tile::forest);
    chunk->rim_right.fill(Tile::forest);
    build(*chunk);
    plant(*chunk);
    sow(*chunk);
    return chunk;
}

}
