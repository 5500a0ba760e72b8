#include "game/land/worldgen/climate.hpp"

namespace qf::worldgen {

namespace {

// The conditions that suit a biome. Harsher biomes begin farther out: `from` is in chunks from the start.
struct Wish {
    int height, heat, moisture, strangeness, from, rarity;
};
constexpr std::array<Wish, natural_biomes> wishes = {{
    {-250, 0, 50, -100, 0, 0},         // everbloom wilds
    {-350, -50, 400, 0, 3, 110},       // gloamfen
    {-150, 60, -200, -150, 4, 60},     // vesper marches
    {-50, 450, 50, 0, 5, 100},         // cinderwastes
    {250, -450, 50, -50, 5, 0},        // palecrown peaks
    {50, -100, 250, 300, 6, 60},       // umbral depths
    {350, 250, 50, 100, 9, 0},         // eclipse cliffs
    {-350, 350, -350, 0, 9, 220},      // saltglass basin
    {350, -50, -50, -50, 12, 0},       // thunderbreak ridge
    {-200, -200, -150, 350, 15, 230},  // hollow star expanse
}};

// A penalty for biomes too close to the start, and for those that are rare at first.
int too_early(const Wish& wish, Vec2i chunk) {
    int far = root(distance2(chunk, {0, 0}));
    return std::max(0, wish.from - far) * 300 + (wish.from > 6 ? std::max(0, 26 - far) * 14 : 0);
}

}

Biome Climate::biome(Vec2i chunk) {
    if (chebyshev(chunk) < 2) return realm_.home;
    if (const Arena* arena = regions_.arena(chunk)) return arena->biome;
    Biome alone = suited(chunk), beside = alone;
    for (Vec2i step : edge_neighbours) {
        beside = suited(chunk + step);
        if (beside == alone) return alone;
    }
    return beside;  // a single chunk would be too small for a country
}

Biome Climate::suited(Vec2i chunk) {
    return biomes_(chunk, [&] {
        constexpr int coast_width = 4 * chunk_side;
        Seas::Shore shore = seas_.nearest_shore(middle_of(chunk));
        if (shore.distance >= coast_width) return fittest(chunk);
        Biome coast = fittest(chunk_of_tile(shore.heart));
        if (shore.distance < 40) return coast;  // so that a sea has one colour
        return fittest(chunk, {coast, (coast_width - shore.distance) * 2});
    });
}

Biome Climate::fittest(Vec2i chunk, Favour coast) const {
    Vec2i at = strayed(chunk);
    auto field = [&](Chance use, int scale) { return turned_noise(realm_.salt(use), at, scale); };
    int height = relief_.crest(at), heat = this->heat(at);
    int moisture = field(Chance::moisture, 12) + field(Chance::moisture_grain, 10) / 2;
    int strangeness = field(Chance::strangeness, 11) + field(Chance::strangeness_grain, 9) / 3;

    int least = 1 << 30;
    Biome chosen = biomes::default_biome;
    for (int i = 0; i < natural_biomes; ++i) {
        auto biome = static_cast<Biome>(i);
        if (!realm_.has(biome)) continue;
        const Wish& wish = wishes[static_cast<std::size_t>(i)];
        int misfit = std::abs(height - wish.height) + std::abs(heat - wish.heat) +
                     std::abs(moisture - wish.moisture) + std::abs(strangeness - wish.strangeness) +
                     wish.rarity + too_early(wish, chunk) - claim(biome, at) +
                     turned_noise(realm_.salt(Chance::taste, i), at, 8) / 4;
        if (biome == coast.biome) misfit -= coast.strength;
        if (misfit < least) least = misfit, chosen = biome;
    }
    return chosen;
}

// Where a chunk's climate is measured: slightly displaced, so that borders are ragged and never straight.
Vec2i Climate::strayed(Vec2i chunk) const {
    Vec2i middle = middle_of(chunk);
    std::uint32_t h = hash(realm_.salt(Chance::borders), chunk);
    Vec2i wide{turned_noise(realm_.salt(Chance::border_x), middle, 8),
               turned_noise(realm_.salt(Chance::border_y), middle, 8)};
    return middle + wide / 6 + Vec2i{static_cast<int>(h & 63), static_cast<int>(h >> 8 & 63)} - 32;
}

// From the start, the land gets colder in one direction and hotter in the other, and far out mild again.
int Climate::heat(Vec2i tile) const {
    constexpr int farthest = 32 * chunk_side;  // where it is coldest and hottest
    Vec2i cold = realm_.towards(0);
    int along = tile.x / 16 * cold.x / 64 + tile.y / 16 * cold.y / 64;  // in tiles
    int wave = farthest - std::abs(floor_mod(along - farthest, 4 * farthest) - 2 * farthest);
    return wave * 700 / farthest + turned_noise(realm_.salt(Chance::heat), tile, 10) / 3;
}

// A bonus for a biome around certain places, so that the start is in the middle of its country, a fen and a
// meadow are near it, and every arena is in a country of its own biome.
int Climate::claim(Biome biome, Vec2i tile) const {
    auto claim = [&](Vec2i heart, int reach) {
        int far = root(distance2(tile, middle_of(heart)));
        int ragged = far * (1024 + turned_noise(realm_.salt(Chance::borders), tile, 8)) / 1024;
        return std::max(0, reach * chunk_side - ragged) * 3000 / (reach * chunk_side);
    };
    int most = biome == realm_.home ? claim({0, 0}, 4) : 0;
    if (biome == Biome::gloamfen) most = std::max(most, claim(realm_.first_fen, 4));
    if (biome == Biome::everbloom_wilds) most = std::max(most, claim(realm_.first_meadow, 3));
    for (const Arena& arena : regions_.arenas())
        if (arena.biome == biome) most = std::max(most, claim(arena.chunk, 5));
    return most;
}

}
