/*
 * Turns chunk heights into rivers and lakes. Water goes from each chunk to its lowest neighbour,
 * the flow of a chunk counts the springs that drain through it, and collect() makes reaches and
 * lakes out of both. Heights, directions and flows are each cached by chunk, as every step asks
 * for those of its neighbours again.
 */
#include "game/land/worldgen/rivers.hpp"

namespace qf::worldgen {

namespace {

// Six neighbours, not eight: they form a mesh of triangles, so two rivers never cross.
constexpr std::array<Vec2i, 6> around = {Vec2i{1, 0},  Vec2i{0, 1},  Vec2i{-1, 0},
                                         Vec2i{0, -1}, Vec2i{1, -1}, Vec2i{-1, 1}};

// A flow of 7 gives 10 + 42 = 52 sixteenths, a little over three tiles; the limit of 190 is
// reached at a flow of 125.
int half_width(int flow) { return std::min(190, 10 + root(flow * 260)); }

}

void Rivers::collect(Vec2i chunk, std::vector<Reach>& reaches, std::vector<Lake>& lakes) {
    // Two chunks each way, because a reach that starts outside the 3 by 3 chunks can end inside
    // them.
    for (int j = -2; j <= 2; ++j) {
        for (int i = -2; i <= 2; ++i) {
            Vec2i here = chunk + Vec2i{i, j}, down = downstream(here);
            int flow = this->flow(here);
            if (down == here) {
                fill_hollow(here, lakes);
            } else if (flow >= river) {
                // With a flow of 7 to 9 and no river arriving, the river begins here, as a narrow
                // tip.
                int head = flow < river + 3 && !fed(here) ? 13 : half_width(flow);
                // gather() stops after 24 steps, so a chunk can count fewer springs than the one
                // above it. The larger flow keeps the reach from narrowing towards its end.
                reaches.push_back(
                    {spring(here), spring(down), head, half_width(std::max(flow, this->flow(down)))});
            }
        }
    }
}

void Rivers::fill_hollow(Vec2i chunk, std::vector<Lake>& lakes) {
    if (flow(chunk) <= 3) return;
    std::uint32_t h = hash(realm_.salt(Chance::hollows), chunk);
    // A flow of 4 gives 7 + 8 = 15 tiles; from 77 on, the radius stays at 42. The bay is centred
    // on the rim of this circle.
    int radius = std::min(42, 7 + root(flow(chunk) * 16));
    Vec2i at = spring(chunk), bay = at + compass[h & 15] * radius / 1024;
    lakes.push_back({at, radius});
    lakes.push_back({bay, radius * (30 + static_cast<int>(h >> 4 & 63)) / 100});
}

bool Rivers::floods(Vec2i tile) {
    std::vector<Lake> lakes;
    for (int j = -1; j <= 1; ++j)
        for (int i = -1; i <= 1; ++i)
            if (Vec2i chunk = chunk_of_tile(tile) + Vec2i{i, j}; downstream(chunk) == chunk)
                fill_hollow(chunk, lakes);
    return std::ranges::any_of(
        lakes, [tile](const Lake& lake) { return distance2(tile, lake.at) < square(lake.radius); });
}

Vec2i Rivers::spring(Vec2i chunk) const {
    std::uint32_t h = hash(realm_.salt(Chance::springs), chunk);
    // Both offsets are 14 to 49 tiles, so springs of different chunks are at least 29 tiles apart.
    return first_tile(chunk) +
           Vec2i{14 + static_cast<int>(h & 0xffff) * 36 / 65536, 14 + static_cast<int>(h >> 16) * 36 / 65536};
}

int Rivers::height(Vec2i chunk) {
    return heights_(chunk, [&] {
        int rise = kept_dry(chunk);
        Vec2i at = middle_of(chunk);
        Course::Foot great = relief_.great_river(at);
        if (rise == 0 && great.distance < 46)  // always lower downstream, so the great river never ends early
            return great.distance * 3 - great.along * 4 - 6000;
        // The crest counts from -300 up, so on low plains the other terms decide where water goes.
        return rise + std::max(-300, relief_.crest(at)) * 2 +
               std::abs(turned_noise(realm_.salt(Chance::valleys), at, 11)) * 4 +
               std::abs(turned_noise(realm_.salt(Chance::heights), at, 9)) +
               static_cast<int>(hash(realm_.salt(Chance::height_grain), chunk) & 31) +
               seas_.dryness(chunk) * 5 / 2;  // the whole land slopes towards its seas
    });
}

// The start, the arenas and the keeps are raised, so that they stay dry.
int Rivers::kept_dry(Vec2i chunk) {
    // 4500 at the start, 900 less with each chunk, 0 from the fifth on. Any rise also keeps the
    // great river's channel out of a chunk.
    int rise = std::max(0, 5 - chebyshev(chunk)) * 900;
    for (const Arena& arena : regions_.arenas())
        rise += std::max(0, 2 - chebyshev(chunk - arena.chunk)) * 1200;
    return is_built(countries_.biome(chunk)) ? rise + 2400 : rise;
}

Vec2i Rivers::downstream(Vec2i chunk) {
    return downs_(chunk, [&] {
        Vec2i lowest = chunk;
        if (seas_.dryness(chunk) < -20) return lowest;
        int best = height(chunk);
        // Only a strictly lower neighbour takes the water, so no path can return to a chunk it has
        // left.
        for (Vec2i step : around)
            if (int height = this->height(chunk + step); height < best) best = height, lowest = chunk + step;
        return lowest;
    });
}

int Rivers::flow(Vec2i chunk) {
    return flows_(chunk, [&] { return gather(chunk, 24); });
}

int Rivers::gather(Vec2i chunk, int depth) {
    // The chunk's own spring counts too: with two neighbours draining into it, one of them fed by
    // a third chunk, the sum is 1 + 2 + 1 = 4.
    int sum = 1;
    if (depth == 0) return sum;
    for (Vec2i step : around)
        if (downstream(chunk + step) == chunk) sum += gather(chunk + step, depth - 1);
    return sum;
}

bool Rivers::fed(Vec2i chunk) {  // whether a river already arrives here
    return std::any_of(around.begin(), around.end(), [&](Vec2i step) {
        return downstream(chunk + step) == chunk && runs_from(chunk + step);
    });
}

}
