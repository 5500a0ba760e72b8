/*
 * Decides, for each side of a chunk, which border tiles this chunk has to connect, which the
 * neighbour has to, and where the gate lies. find_edge measures the open ground on both sides of
 * the border with room_behind, shares out the duty tile by tile, and asks gate_of for a gate
 * unless sea, open water or a mountain wall rules one out. The two chunks exchange nothing, so
 * each must reach the mirrored answer alone. That is why a border is named by its western or
 * northern chunk from either side, and why ties need a fixed winner.
 */
#include "game/land/worldgen/built_ground.hpp"
#include "game/land/worldgen/draft.hpp"

// Both neighbours of a border read the same strip of ground, and get the same result.
namespace qf::worldgen {

namespace {

using Room = std::array<int, chunk_side>;

// For every tile along a border, how much open ground is behind it within the strip; 0 for a blocked tile.
Room room_behind(const Draft& draft, Side side, int first_depth) {
    constexpr int depth_count = Draft::apron;
    int direction = first_depth < 0 ? -1 : 1;
    // 0: not visited yet, otherwise the number of its region.
    std::array<std::uint8_t, chunk_side * depth_count> region{};
    auto number = [&](Vec2i at) -> std::uint8_t& {  // x along the border, y into the chunk
        return region[static_cast<std::size_t>(at.y * chunk_side + at.x)];
    };
    auto fresh = [&](Vec2i at) {
        // The bounds come first, because number() would otherwise index outside the array. Ground
        // beyond the strip counts as blocked, so a region's size is capped by the strip.
        if (at.x < 0 || at.y < 0 || at.x >= chunk_side || at.y >= depth_count || number(at)) return false;
        return walkable_tile(draft.natural(strip(side, at.x, first_depth + direction * at.y)));
    };

    // Entry 0 belongs to unvisited tiles and stays 0, which gives blocked border tiles a room of 0
    // at the end. Real regions start at 1.
    std::vector<int> sizes{0};
    std::vector<Vec2i> waiting;
    auto reach = [&](Vec2i at) {
        if (!fresh(at)) return;
        // Marked when queued, not when taken out, so a tile with several open neighbours is
        // counted once.
        number(at) = static_cast<std::uint8_t>(sizes.size() - 1);
        ++sizes.back();
        waiting.push_back(at);
    };
    Room room{};
    // Only border tiles start a region, so pockets that don't reach the border within the strip
    // are ignored. Two openings that meet farther back share one number and one size.
    for (int i = 0; i < chunk_side; ++i) {
        if (fresh({i, 0})) {
            sizes.push_back(0);
            reach({i, 0});
        }
        while (!waiting.empty()) {
            Vec2i at = waiting.back();
            waiting.pop_back();
            for (Vec2i step : edge_neighbours) reach(at + step);
        }
    }
    for (int i = 0; i < chunk_side; ++i) room[static_cast<std::size_t>(i)] = sizes[number({i, 0})];
    return room;
}

// The best place for a passage, judged by the natural ground.
int natural_gate(const Atlas& atlas, const Draft& draft, Side side, const Border& border, const Room& before,
                 const Room& after) {
    std::uint32_t h = hash(atlas.realm.salt(Chance::gates, border.south), border.chunk);
    // The wish is a tile from 12 to 51, hashed from the border itself so that both neighbours draw
    // the same one.
    int wish = 12 + static_cast<int>(h % 40), best = 1 << 30, gate = -1;
    constexpr int around_start = 18;  // tiles without a gate, so that the start has only one road
    for (int i = 4; i < chunk_side - 4; ++i) {
        const Vec2i at = first_tile(border.other()) + (border.south ? Vec2i{i, 0} : Vec2i{0, i});
        if (distance2(at, {0, 0}) < square(around_start)) continue;
        auto nth = static_cast<std::size_t>(i);
        // Detours are cheap compared with bad ground: 30 tiles are sampled below, so solid rock
        // costs 420 and outweighs any distance from the wish. Little room on either side costs as
        // much as 60 tiles of detour.
        int cost = std::abs(i - wish) + (std::min(before[nth], after[nth]) < 90 ? 60 : 0);
        for (int depth = -5; depth < 5; ++depth)
            for (int beside = -1; beside <= 1; ++beside) {
                Tile tile = draft.natural(strip(side, i + beside, depth));
                cost += tile == Tile::rock ? 14 : tile == Tile::water ? 18 : tile == Tile::forest ? 1 : 0;
            }
        if (cost < best) best = cost, gate = i;
    }
    return gate;
}

int gate_of(Atlas& atlas, const Draft& draft, Side side, const Border& border, const Room& before,
            const Room& after) {
    // Fixed crossings come before the search, since the ground there is laid to match them: crag
    // in land.cpp keeps the rows around 32 open towards a keep, and first_bridge draws its roads
    // from march_road(0) and the avenue.
    if (!border.south &&
        (atlas.countries.biome(border.other()) == Biome::duduzivor_keep || atlas.roads.bridge(border.chunk)))
        return 32;
    if (border == Border{{0, 0}, false}) return march_road(0);
    if (border == Border{{1, -1}, true}) return atlas.realm.avenue;
    const Arena* arena = atlas.regions.arena(border.other());
    if (border.south && arena && arena->biome == Biome::palecrown_peaks) return pass_trail.back().x;
    return natural_gate(atlas, draft, side, border, before, after);
}

Edge find_edge(Atlas& atlas, const Draft& draft, Side side) {
    // Whether this chunk is the eastern or southern one of the two.
    bool second = side == west || side == north;
    Vec2i neighbour = draft.key - inward[side];
    Border border{second ? neighbour : draft.key, side == north || side == south};
    Biome there = atlas.countries.biome(neighbour);
    // The generator finds no edges for built chunks and doesn't join them, so a chunk west of a
    // keep takes the whole duty for that border.
    bool to_keep = side == east && there == Biome::duduzivor_keep;
    if (is_built(there) && !to_keep) return {};

    Room before = room_behind(draft, side, -1), after = room_behind(draft, side, 0);
    int our_dryness = atlas.seas.dryness(draft.key), their_dryness = atlas.seas.dryness(neighbour);
    bool sea = our_dryness < 0 || their_dryness < 0, both_sea = our_dryness < 0 && their_dryness < 0;
    // The drier chunk is the inland one; on a tie it is the second, so the neighbours never both
    // claim the role.
    bool inland = our_dryness > their_dryness || (our_dryness == their_dryness && second);

    Edge edge;
    edge.downstream = atlas.roads.shared_ford(draft.key) == neighbour;
    bool upstream = atlas.roads.shared_ford(neighbour) == draft.key;
    int dry = 0;
    for (std::size_t i = 0; i < chunk_side; ++i) {
        // True for exactly one of the two chunks: the second if `after` is larger, otherwise the
        // first, which also wins ties.
        bool more_room = second == (after[i] > before[i]);
        bool duty = to_keep || upstream || (!edge.downstream && (sea ? inland : more_room));
        // Tiny land between two sea chunks goes into neither mask, so no one is bound to connect
        // it.
        bool speck = both_sea && std::max(before[i], after[i]) < 30;
        if (before[i] && after[i] && !speck) (duty ? edge.ours : edge.theirs) |= std::uint64_t{1} << i;
        int along = static_cast<int>(i);
        dry += draft.natural(strip(side, along, -1)) != Tile::water &&
               draft.natural(strip(side, along, 0)) != Tile::water;
    }
    if (sea) return edge;
    edge.road = atlas.roads.across(border);
    // Rock counts as dry here though it can't be walked on. Four dry pairs with no open pair are
    // still open water; a fifth is enough to earn a gate.
    const bool open_water = dry < 5 && !edge.ours && !edge.theirs;
    if (open_water && edge.road == Road::none) return edge;
    if (atlas.roads.walled(border) && edge.road == Road::none) return edge;
    edge.gate = gate_of(atlas, draft, side, border, before, after);
    return edge;
}

}

void find_edges(Atlas& atlas, Draft& draft) {
    for (Side side : sides) draft.edges[side] = find_edge(atlas, draft, side);
}

}
