/*
 * Puts up the buildings of a chunk: the market hamlet, the watch town and the trail settlement,
 * each from a fixed layout around its site. Houses go through build_house, which settles their
 * look and their doorstep; smaller things are added to the fixtures of the dressing. The houses of
 * the first two come from houses_of, which needs no chunk, so other code can ask for them before
 * anything is built. The scatter step later calls build_house for its shelters, too.
 */
#include "game/land/settle.hpp"

#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/arithmetic.hpp"

namespace qf {

namespace {

using Kind = Fixture::Kind;

void market_hamlet(Chunk& chunk, const MarketHamletRecord& hamlet) {
    Vec2 site = hamlet.site();
    auto faction = static_cast<std::uint8_t>(hamlet.faction);
    for (const HouseFront& house : houses_of(hamlet)) build_house(chunk, house);
    chunk.dressing.fixtures.push_back({Kind::stall, faction, site + Vec2(0, -2)});
    for (Vec2 place : {Vec2{-23, 11}, Vec2{24, 11}})
        chunk.dressing.fixtures.push_back({Kind::post, faction, site + place});
    for (Vec2 place : {Vec2{29, -2}, Vec2{39, 3}, Vec2{-27, 2}})
        chunk.dressing.fixtures.push_back({Kind::crate, faction, site + place});
}

void watch_town(Chunk& chunk, const FrontierTownRecord& town) {
    Vec2 site = town.site();
    // Either 1 or -1 turns the layout around. The posts and the well lie evenly about the middle
    // and need no turning.
    auto side = static_cast<float>(town.mirror);
    for (const HouseFront& house : houses_of(town)) build_house(chunk, house);
    for (Vec2 place : {Vec2{-36, 24}, Vec2{36, 24}})
        chunk.dressing.fixtures.push_back({Kind::post, 0, site + place});
    for (float x : {-135.0f, -126.0f, -115.0f})
        chunk.dressing.fixtures.push_back({Kind::crate, 0, site + Vec2(x * side, -12)});
    chunk.dressing.fixtures.push_back({Kind::well, 0, site + Vec2(0, -15)});
}

// The two houses differ, and neighbouring settlements never have the same pair.
void build_trail_settlement(Chunk& chunk, std::uint32_t seed) {
    // trail_center must be set; build_settlements checks it.
    Vec2 site = tile_center(first_tile(chunk.key) + *chunk.trail_center);
    auto faction = static_cast<std::uint8_t>(trail_settlement::faction(chunk.key, seed));
    bool mirrored = faction == 1;
    float side = mirrored ? -1 : 1;
    Vec2i block = trail_settlement::block_of(chunk.key);
    // Numbers all ordered pairs of different looks. A step to the next block in x changes the
    // number by 1, a step in y by house_looks, so neighbours get different pairs. floor_mod keeps
    // it positive for blocks left of or above the start.
    int pair = floor_mod(block.x + house_looks * block.y, house_looks * (house_looks - 1));
    build_house(chunk, {.kind = HouseKind::trail_lodge,
                        .place = site + Vec2(-49 * side, -18),
                        .scale = 0.96f,
                        .mirrored = mirrored,
                        .look = static_cast<std::uint8_t>(pair)});
    // The second look is ahead of the first by 1 + pair / house_looks, which is at least 1 and
    // less than house_looks, so they can't meet. With 4 looks, pair 6 would give looks 2 and 0, as
    // build_house wraps them around.
    build_house(chunk, {.kind = HouseKind::trail_cottage,
                        .place = site + Vec2(49 * side, -18),
                        .mirrored = mirrored,
                        .look = static_cast<std::uint8_t>(pair + 1 + pair / house_looks)});
    std::vector<Fixture>& fixtures = chunk.dressing.fixtures;
    fixtures.push_back({Kind::courtyard, faction, site});
    fixtures.push_back({Kind::well, faction, site + Vec2(0, -16), 0.8f});
    for (Vec2 place : {Vec2{-76, 6}, Vec2{77, 7}}) fixtures.push_back({Kind::post, faction, site + place});
    fixtures.push_back({Kind::crate, faction, site + Vec2(72 * side, -7)});
    // The layout is mirrored in the same way as the houses above, or hunters would walk through
    // walls and bump into open ground.
    std::vector<Rect> ground = trail_settlement::foundations(site, mirrored);
    chunk.foundations.insert(chunk.foundations.end(), ground.begin(), ground.end());
}

// The road north from the marches' bridge leads to the watch town.
std::optional<Vec2> town_sign(const Chunk& chunk) {
    // Only one chunk of one biome has this sign; its key is also why chunk_side is added to the
    // column below.
    if (chunk.key != Vec2i{1, 0} || chunk.biome != Biome::vesper_marches) return std::nullopt;
    // Takes the first road tile of the top row. The further left it is, the lower the sign: column
    // 21 gives row 31, while columns from 27 on give row 29.
    for (int avenue = 0; avenue < chunk_side; ++avenue)
        if (chunk.tiles[static_cast<std::size_t>(avenue)] == Tile::road)
            return tile_corner({chunk_side + avenue - 1, 32 + std::max(0, (31 - avenue) / 5) - 3}) +
                   Vec2(40, 34);
    return std::nullopt;
}

}

std::vector<HouseFront> houses_of(const MarketHamletRecord& hamlet) {
    return {{.kind = HouseKind::wayhouse, .place = hamlet.site() + Vec2(-73, -13)},
            {.kind = HouseKind::dyer, .place = hamlet.site() + Vec2(70, -22), .look = 1}};
}

std::vector<HouseFront> houses_of(const FrontierTownRecord& town) {
    // Mirroring needs both the place and the picture turned: with mirror -1, the dyer moves from x
    // -145 to 145 and is drawn mirrored.
    const bool west = town.mirror < 0;
    auto house = [&](HouseKind kind, Vec2 place, float scale, bool mirrored) {
        place.x *= static_cast<float>(town.mirror);
        // The comparison gives 1 for the dyer and 0 for the others.
        const std::uint8_t look = kind == HouseKind::dyer;
        return HouseFront{kind, town.site() + place, scale, mirrored, false, true, look};
    };
    return {
        house(HouseKind::dyer, {-145, -36}, 1.12f, west), house(HouseKind::annex, {-81, -19}, 0.95f, !west),
        house(HouseKind::watch_hall, {102, -30}, 1.18f, west),
        house(HouseKind::wayhouse, {132, 50}, 0.82f, !west), house(HouseKind::annex, {-132, 54}, 0.9f, west)};
}

// Doesn't check for room; callers do that. The chunk's seed must be set and its rims filled in.
void build_house(Chunk& chunk, const HouseFront& front) {
    // The same shift applies to all houses of a world, so looks that differed before still differ.
    HousePlan plan(front);
    // Neighbours differ already; this makes worlds differ, too.
    plan.front.look = (front.look + worldgen::mix(chunk.seed) % house_looks) % house_looks;
    Vec2 sill(plan.door.center().x, plan.bounds.end().y);
    // Tests the ground at the doorstep and up to 16 pixels below it. One bad spot is enough, and
    // the sill is extended once. Tiles are limited to one beyond the border, as far as the rims
    // reach.
    for (float below : {0.0f, 8.0f, 16.0f}) {
        Vec2i local = glm::clamp(tile_of(sill + Vec2(0, below)) - first_tile(chunk.key), -1, chunk_side);
        if (walkable_tile(chunk.generated(local))) continue;
        plan.extend_sill();
        break;
    }
    chunk.houses.push_back(plan);
}

void build_settlements(Chunk& chunk, std::uint32_t seed) {
    if (chunk.market_hamlet) market_hamlet(chunk, *chunk.market_hamlet);
    if (chunk.frontier_town) watch_town(chunk, *chunk.frontier_town);
    if (chunk.trail_center) build_trail_settlement(chunk, seed);
    chunk.dressing.town_sign = town_sign(chunk);
}

}
