/*
 * Divides the land into provinces and gives each chunk the biome of the province it falls into.
 * The constructor reserves provinces for five special biomes and then places an arena in each.
 * Later questions go through biome(), which finds the nearest province site from a strayed
 * position and lets choose() decide, keeping the answer for each province. Chunks, province cells
 * and sixteenths of a chunk are all held in Vec2i, so mind which one a function takes.
 */
#include "game/world/worldgen/provinces.hpp"

#include "game/world/trail_settlement.hpp"

namespace qf::worldgen {

namespace {

// Has to stay even, so that cell_of() and site() shift odd rows by the same half.
constexpr int province_span = 6;  // chunks

// Chunks in rings around one, the nearest first.
constexpr std::array<Vec2i, 25> rings = {
    Vec2i{0, 0},   Vec2i{1, 0},  Vec2i{0, 1},   Vec2i{-1, 0},  Vec2i{0, -1},  Vec2i{1, 1},  Vec2i{-1, 1},
    Vec2i{-1, -1}, Vec2i{1, -1}, Vec2i{2, 0},   Vec2i{0, 2},   Vec2i{-2, 0},  Vec2i{0, -2}, Vec2i{2, 1},
    Vec2i{1, 2},   Vec2i{-1, 2}, Vec2i{-2, 1},  Vec2i{-2, -1}, Vec2i{-1, -2}, Vec2i{1, -2}, Vec2i{2, -1},
    Vec2i{2, 2},   Vec2i{-2, 2}, Vec2i{-2, -2}, Vec2i{2, -2}};

// What a biome wants of a place. Harsher lands begin farther out: `from` is in chunks from the start.
struct Climate {
    int height, moisture, strangeness, from;
};
// The rows have to follow the numeric order of Biome, since choose() casts the index to it.
constexpr std::array<Climate, natural_biomes> climates = {{
    {-50, 150, -150, 0},   // everbloom wilds
    {-250, 350, 0, 3},     // gloamfen
    {0, 0, -250, 4},       // vesper marches
    {50, -300, 50, 5},     // cinderwastes
    {350, 100, -100, 5},   // palecrown peaks
    {100, 200, 300, 6},    // umbral depths
    {300, -100, 150, 9},   // eclipse cliffs
    {-250, -300, 0, 9},    // saltglass basin
    {350, -150, 100, 12},  // thunderbreak ridge
    {-50, -100, 350, 15},  // hollow star expanse
}};

}

// The claims have to be complete before the arenas are placed: place_arenas() asks biome(), whose
// remembered answers depend on them.
Provinces::Provinces(const Realm& realm) : realm_(realm) {
    claim_regions();
    place_arenas();
}

void Provinces::claim_regions() {
    struct Region {
        Biome biome;
        int distance, spoke;
    };
    constexpr std::array<Region, 5> regions = {{{Biome::palecrown_peaks, 8, 0},
                                                {Biome::eclipse_cliffs, 11, 6},
                                                {Biome::saltglass_basin, 13, 12},
                                                {Biome::thunderbreak_ridge, 16, 3},
                                                {Biome::hollow_star_expanse, 19, 9}}};
    std::uint32_t h = realm_.salt(Chance::regions);
    for (const Region& region : regions) {
        if (!realm_.has(region.biome)) continue;
        // The hash turns the whole wheel of directions and bit 16 mirrors it. The spokes lie at
        // least three sixteenths of a turn apart, so the regions spread around the start.
        int spoke = h & 16 ? region.spoke : 16 - region.spoke;
        Vec2i towards = compass[(h + static_cast<std::uint32_t>(spoke)) & 15];
        // Moves outward, three chunks at a time, until the province is neither the start's nor
        // taken. With the direction {1024, 0} and reach 8, chunk 8,0 falls into cell 1,0.
        for (int reach = region.distance;; reach += 3) {
            Vec2i cell = cell_of({towards.x * reach / 1024, towards.y * reach / 1024});
            if (chebyshev(cell) == 0 || claim(cell)) continue;
            claims_.push_back({cell, region.biome});
            break;
        }
    }
}

void Provinces::place_arenas() {
    for (const Claim& claim : claims_) {
        Vec2i middle = site(claim.cell);
        Vec2i chunk{floor_div(middle.x, 16), floor_div(middle.y, 16)};
        for (Vec2i step : rings) {
            Vec2i at = chunk + step;
            // Borders wander, so even a chunk near the middle can belong to another biome.
            // Candidates for settlements are left out as well. If none of the 25 chunks fits, the
            // arena stays in the middle one.
            if (biome(at) != claim.biome || TrailSettlement::candidate_chunk(at, realm_.seed())) continue;
            chunk = at;
            break;
        }
        arenas_.push_back({claim.biome, chunk, {32, 32}});
    }
}

const Provinces::Claim* Provinces::claim(Vec2i cell) const {
    for (const Claim& claim : claims_)
        if (claim.cell == cell) return &claim;
    return nullptr;
}

const Arena* Provinces::arena(Vec2i chunk) const {
    for (const Arena& arena : arenas_)
        if (arena.chunk == chunk) return &arena;
    return nullptr;
}

// Provinces stand in rows like bricks, every other row shifted by half.
Vec2i Provinces::cell_of(Vec2i chunk) {
    int row = floor_div(chunk.y + province_span / 2, province_span);
    // In row 0, cell 0 covers the chunks -3 to 2; in row 1 it covers 0 to 5. The test of the
    // lowest bit works for negative rows too.
    return {floor_div(chunk.x + province_span / 2 - (row & 1) * province_span / 2, province_span), row};
}

// A province's middle, in sixteenths of a chunk.
Vec2i Provinces::site(Vec2i cell) const {
    if (cell == Vec2i{0, 0}) return {8, 8};
    std::uint32_t h = hash(realm_.salt(Chance::province_sites), cell);
    // The middle moves by -32 to 31 sixteenths, up to two chunks, on each axis. The start's
    // province is exempt and stays centered on chunk 0,0.
    return {cell.x * province_span * 16 + (cell.y & 1) * province_span * 8 + static_cast<int>(h & 63) - 32,
            cell.y * province_span * 16 + static_cast<int>(h >> 8 & 63) - 32};
}

Biome Provinces::biome(Vec2i chunk) {
    Vec2i here = chunk * 16 + 8;
    auto stray = [&](Chance wide, Chance narrow) {  // borders wander by a chunk or two
        return noise(realm_.salt(wide), here.x, here.y, 6) * 44 / 1024 +
               noise(realm_.salt(narrow), here.x, here.y, 5) * 22 / 1024;
    };
    Vec2i strayed = here + Vec2i{stray(Chance::borders_x, Chance::border_grain_x),
                                 stray(Chance::borders_y, Chance::border_grain_y)};
    Vec2i cell = cell_of(chunk), nearest{0, 0};
    std::int64_t best = std::int64_t{1} << 60;
    // Looks beyond the chunk's own cell, because shifted rows, moved sites and the stray can bring
    // another province's site closer.
    for (int j = -1; j <= 1; ++j) {
        for (int i = -2; i <= 2; ++i) {
            std::int64_t distance = distance2(strayed, site(cell + Vec2i{i, j}));
            if (distance < best) best = distance, nearest = cell + Vec2i{i, j};
        }
    }
    return biomes_(nearest, [&] { return choose(nearest, true); });
}

int Provinces::crest(Vec2i at) const {
    // Highest, at 420, where the two noises cancel out, and falling on both sides, which forms
    // long ridges. A sum of 100 or -100 gives 220.
    return 420 - 2 * std::abs(noise(realm_.salt(Chance::crests), at.x, at.y, 9) +
                              noise(realm_.salt(Chance::crest_grain), at.x, at.y, 7) / 5);
}

// The open biome that suits the climate best. Every other province prefers to differ from its neighbours.
Biome Provinces::choose(Vec2i cell, bool polite) const {
    if (const Claim* claimed = claim(cell)) return claimed->biome;
    if (cell == Vec2i{0, 0}) return realm_.gentlest();

    std::array<int, biome_count> taken{};
    // Neighbours are asked without politeness, so the recursion ends after one level and no two
    // provinces wait for each other.
    auto look_at = [&](Vec2i other) { ++taken[static_cast<std::size_t>(choose(other, false))]; };
    if (polite && (cell.x & 1))
        for (int i : {1, -1}) look_at(cell + Vec2i{i, 0});
    else if (polite && (cell.y & 1))
        for (int i = -1; i <= 1; ++i)
            for (int j : {-1, 1}) look_at(cell + Vec2i{i, j});

    Vec2i at = site(cell);
    int height = crest(at), moisture = noise(realm_.salt(Chance::moisture), at.x, at.y, 8);
    int strangeness = noise(realm_.salt(Chance::strangeness), at.x, at.y, 8);
    // Sixteenths to whole chunks, the unit of `from`.
    int far = root(distance2(at, {0, 0})) / 16;
    int best = 1 << 30;
    Biome chosen = HuntBiomes::default_biome;
    for (std::size_t i = 0; i < climates.size(); ++i) {
        if (!realm_.has(static_cast<Biome>(i))) continue;
        const Climate& climate = climates[i];
        // Each chunk short of `from` costs 1000, which outweighs most other differences. Biomes
        // from beyond 6 also pay 14 for each chunk short of 26: with from = 9 at distance 7, that
        // is 2000 + 19 * 14 = 2266.
        int early =
            std::max(0, climate.from - far) * 1000 + (climate.from > 6 ? std::max(0, 26 - far) * 14 : 0);
        int taste =
            static_cast<int>(hash(realm_.salt(Chance::taste) + static_cast<std::uint32_t>(i), cell) % 260);
        // The smallest sum wins, and on a tie the earlier row. Each neighbour with the same biome
        // adds 240, about as much as the random taste can, which goes up to 259.
        int misfit = std::abs(height - climate.height) + std::abs(moisture - climate.moisture) +
                     std::abs(strangeness - climate.strangeness) + taste + taken[i] * 240 + early;
        if (misfit < best) best = misfit, chosen = static_cast<Biome>(i);
    }
    return chosen;
}

}
