#include "game/land/worldgen/roads.hpp"

#include "game/land/trail_settlement.hpp"

namespace qf::worldgen {

using trail_settlement::block_of;

static constexpr Vec2i watch_town{1, -1};  // other roads don't pass through it

Road Roads::across(const Border& border) {
    Vec2i other = border.other();
    Biome here = countries_.biome(border.chunk), there = countries_.biome(other);
    if (!border.south && there == Biome::duduzivor_keep) return Road::highway;  // to its gate
    if (is_built(here) || is_built(there)) return Road::none;
    if (border == Border{{0, 0}, false} || border == Border{{1, -1}, true}) return Road::highway;

    Road best = Road::none;
    auto consider = [&](Vec2i block) {
        for (const Step& step : roads_of(block))
            if (step.border == border) best = std::max(best, step.road);
    };
    Vec2i block = block_of(border.chunk);
    consider(block);
    if (block == block_of(other)) {  // roads that come in from the west and north
        consider(block - Vec2i{1, 0});
        consider(block - Vec2i{0, 1});
    }
    return best;
}

bool Roads::bridge(Vec2i chunk) {
    if (countries_.biome(chunk) != Biome::vesper_marches) return false;
    if (chunk == Vec2i{1, 0} || chunk == Vec2i{1, -1}) return true;  // to the keep, and out of the watch town
    if (chebyshev(chunk) < 2) return false;                          // there is no water to cross
    // Elsewhere, most bridges are gone, and the road is only a road.
    bool kept_up = hash(realm_.salt(Chance::bridges), chunk) % 3 == 0;
    return kept_up && !seas_.at_sea(chunk) && !countries_.has_settlement(chunk) &&
           across({chunk, false}) == Road::highway;
}

Vec2i Roads::shared_ford(Vec2i chunk) {
    if (chebyshev(chunk) < 2 || hash(realm_.salt(Chance::fords), chunk) % 3 == 0) return Countries::nowhere;
    if (countries_.sealed(chunk) || !rivers_.runs_from(chunk)) return Countries::nowhere;
    Vec2i down = rivers_.downstream(chunk), step = down - chunk;
    if (std::abs(step.x) + std::abs(step.y) != 1 || countries_.sealed(down)) return Countries::nowhere;
    return down;
}

// --- range walls ---

// Each corner between four chunks closes at most one border, towards a higher corner. So walls are trees:
// they never form a ring and never cut the world in two.
bool Roads::walled(const Border& border) {
    Vec2i from = border.other(), to = from + (border.south ? Vec2i{1, 0} : Vec2i{0, 1});
    return climb(from) == to || climb(to) == from;
}

Vec2i Roads::climb(Vec2i corner) {
    return climbs_(corner, [&] {
        auto fits = [&](Vec2i at) {
            if (chebyshev(at) < 4 || seas_.shore_distance(first_tile(at)) < 160) return false;
            for (Vec2i step : {Vec2i{-1, -1}, Vec2i{0, -1}, Vec2i{-1, 0}, Vec2i{0, 0}})
                if (!countries_.mountainous(at + step) || regions_.arena(at + step)) return false;
            return true;
        };
        auto rank = [&](Vec2i at) {
            return relief_.crest(first_tile(at)) * 64 +
                   static_cast<int>(hash(realm_.salt(Chance::range_grain), at) & 63);
        };
        Vec2i highest = corner;
        if (!fits(corner)) return highest;
        int best = rank(corner);
        for (Vec2i step : edge_neighbours)
            if (int here = rank(corner + step); here > best && fits(corner + step))
                best = here, highest = corner + step;
        return highest;
    });
}

// --- roads ---

// A block's settlement is connected to the next ones east and south, and to the block's own places.
const std::vector<Roads::Step>& Roads::roads_of(Vec2i block) {
    return roads_(block, [&] {
        std::vector<Step> steps;
        Vec2i from = countries_.settlement(block);
        for (Vec2i next : {Vec2i{1, 0}, Vec2i{0, 1}}) {
            bool joined =
                hash(realm_.salt(Chance::highways, next.x), block) % 100 < 56 || chebyshev(block) < 2;
            if (joined) lead(from, countries_.settlement(block + next), Road::highway, steps);
        }
        if (Vec2i lair = countries_.lair(block); lair != from) lead(from, lair, Road::trail, steps);
        for (const Arena& arena : regions_.arenas())
            if (block_of(arena.chunk) == block) lead(from, arena.chunk, Road::trail, steps);
        if (block == Vec2i{0, -1}) {  // into the watch town, over its bridge if it has one
            lead(from, realm_.has_keep() ? Vec2i{2, -1} : Vec2i{1, -1}, Road::highway, steps);
            if (realm_.has_keep()) steps.push_back({{{1, -1}, false}, Road::highway});
        }
        if (Vec2i keep = countries_.keep(block); keep != Countries::nowhere && block != Vec2i{0, 0})
            lead(from, keep - Vec2i{1, 0}, Road::highway, steps);
        return steps;
    });
}

// The cheapest way from chunk to chunk inside the blocks of both ends.
void Roads::lead(Vec2i from, Vec2i to, Road road, std::vector<Step>& steps) {
    if (countries_.sealed(from)) return;
    constexpr int unreached = 1 << 29, coast_width = 26;
    Vec2i a = block_of(from), b = block_of(to), low = glm::min(a, b) * trail_settlement::period;
    Vec2i size = (glm::abs(a - b) + 1) * trail_settlement::period;
    std::array<int, 64> cost, back;
    std::array<bool, 64> done{};
    cost.fill(unreached), back.fill(-1);
    auto index = [&](Vec2i chunk) {
        return static_cast<std::size_t>((chunk.y - low.y) * size.x + chunk.x - low.x);
    };
    auto chunk_at = [&](int index) { return low + Vec2i{index % size.x, index / size.x}; };
    auto cost_of = [&](Vec2i chunk) {
        return 10 + static_cast<int>(hash(realm_.salt(Chance::road_costs), chunk) % 9) +
               (countries_.mountainous(chunk) ? 10 : 0) + (rivers_.runs_from(chunk) ? 4 : 0);
    };

    cost[index(from)] = 0;
    while (!done[index(to)]) {
        int here = -1;
        for (int i = 0; i < size.x * size.y; ++i)
            if (!done[i] && cost[i] < unreached && (here < 0 || cost[i] < cost[here])) here = i;
        if (here < 0) return;  // no way over land: no road
        done[here] = true;
        Vec2i chunk = chunk_at(here);
        for (Vec2i step : edge_neighbours) {
            Vec2i next = chunk + step, inside = next - low;
            if (inside.x < 0 || inside.y < 0 || inside.x >= size.x || inside.y >= size.y) continue;
            if (countries_.sealed(next) || (next == watch_town && to != watch_town)) continue;
            Border border{step.x + step.y > 0 ? chunk : next, step.y != 0};
            Vec2i crossing = first_tile(border.chunk) + (border.south ? Vec2i{32, 64} : Vec2i{64, 32});
            if (walled(border) || seas_.shore_distance(crossing) < coast_width) continue;
            int sum = cost[here] + cost_of(next) + (rivers_.floods(crossing) ? 40 : 0);
            if (sum < cost[index(next)]) cost[index(next)] = sum, back[index(next)] = here;
        }
    }
    for (int i = static_cast<int>(index(to)); back[i] >= 0; i = back[i]) {
        Vec2i here = chunk_at(i), before = chunk_at(back[i]);
        steps.push_back({{glm::min(here, before), here.x == before.x}, road});
    }
}

}
