/*
 * Derives from the seed what must be known before any chunk exists: open biomes, home country and
 * fixed places near the start. The constructor's order matters: the open biomes and the salts come
 * first, since the landing, choose_home() and towards() draw on them. Everything is computed from
 * the arguments alone, so the same ones give the same realm.
 */
#include "game/land/worldgen/realm.hpp"

namespace qf::worldgen {

namespace {

// The number of texts for each: "hamlet_name_0" to "hamlet_name_5".
constexpr unsigned hamlet_names = 6, founders = 6, town_names = 6, factions = 3;

// Compares whole entries between commas, so an id that is only part of an entry doesn't match. The
// last entry has no comma; the two minimums then stop at the end of the text. An empty pool lists
// nothing.
bool lists(std::string_view pool, std::string_view id) {
    while (!pool.empty()) {
        std::size_t comma = std::min(pool.find(','), pool.size());
        if (pool.substr(0, comma) == id) return true;
        pool.remove_prefix(std::min(comma + 1, pool.size()));
    }
    return false;
}

}

Realm::Realm(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes)
    : seed_(seed), mountain_passes_(mountain_passes) {
    // An empty pool opens every biome.
    for (std::size_t i = 0; i < open_.size(); ++i)
        open_[i] = biome_pool.empty() || lists(biome_pool, word_of(static_cast<Biome>(i)));
    // A pool that names only buildings would leave no landscape, so the default biome is opened as
    // well. At least one biome is therefore open, which choose_home() needs in order to finish.
    if (std::none_of(open_.begin(), open_.begin() + natural_biomes, [](bool open) { return open; }))
        open_[static_cast<std::size_t>(biomes::default_biome)] = true;

    for (std::uint32_t use = 0; use < salts_.size(); ++use) salts_[use] = mix(seed + use * 0x9e3779b9u);

    landing = Landing(seed, salt(Chance::scene));
    home = choose_home();

    std::uint32_t h = salt(Chance::landing), names = salt(Chance::names);
    hamlet.x = 22 + static_cast<int>(h >> 8 & 3);
    hamlet.y = 33 + static_cast<int>(h >> 10 & 1);
    hamlet.road_y = hamlet.y + 3;
    hamlet.name = static_cast<int>((names & 0xffff) % hamlet_names);
    hamlet.founder = static_cast<int>((names >> 16) % founders);
    hamlet.faction = static_cast<int>((h >> 12) % factions);
    hamlet.merchant = {12, 2 + static_cast<int>(h >> 16 & 1), 1};
    hamlet.warden = {14, 1, 2 + static_cast<int>(h >> 17 & 1)};
    // With the hamlet at (22, 33) this is (-16, 23): a negative column, so west of chunk (0, 0).
    glade = Vec2i{hamlet.x, hamlet.y} - Vec2i{38, 10};

    town.x = 20 + static_cast<int>((h >> 18) % 7);
    town.y = 27 + static_cast<int>((h >> 22) % 6);
    town.name = static_cast<int>((names >> 8 & 0xffff) % town_names);
    town.mirror = h >> 28 & 1 ? 1 : -1;
    avenue = town.x;

    // None of these is a chunk that holds the hamlet, the town or the avenue.
    constexpr std::array<Vec2i, 4> beside_start = {Vec2i{-1, 0}, Vec2i{0, 1}, Vec2i{-1, -1}, Vec2i{-1, 1}};
    first_lair = beside_start[names >> 28 & 3];

    auto on_this_side = [this](int spoke, int chunks) {  // on the start's side of the keep
        // Spokes eight apart are opposite, and the one further west is taken. Compass vectors have
        // length 1024, so (-1024, 0) times 5 chunks gives (-5, 0).
        const Vec2i one = towards(spoke), other = towards(spoke + 8);
        return (one.x < other.x ? one : other) * chunks / 1024;
    };
    first_fen = on_this_side(4, 5);  // between the cold and the hot regions
    first_meadow = on_this_side(0, 4);
}

Vec2i Realm::towards(int spoke) const {
    std::uint32_t h = salt(Chance::regions);
    // The low four bits of the salt turn the compass and the next bit picks the direction. With 3
    // and counter-clockwise, spoke 4 gives -1, which the mask wraps to 15.
    int turn = h & 16 ? spoke : -spoke;
    return compass[(h + static_cast<std::uint32_t>(turn)) & 15];
}

// New hunters start in a gentle country, experienced ones in a harder one. The other open biomes show how
// experienced they are.
Biome Realm::choose_home() const {
    struct Home {
        Biome country, earned_with;
    };
    constexpr std::array<Home, 4> harder = {{{Biome::vesper_marches, Biome::umbral_depths},
                                             {Biome::cinderwastes, Biome::umbral_depths},
                                             {Biome::palecrown_peaks, Biome::duduzivor_keep},
                                             {Biome::umbral_depths, Biome::duduzivor_keep}}};
    static_assert(std::ranges::all_of(harder, biomes::has_market, &Home::country));
    std::vector<Biome> homes;
    // A harder country counts only if the biome that earns it is open too.
    for (const Home& home : harder)
        if (has(home.country) && has(home.earned_with)) homes.push_back(home.country);
    if (homes.empty())
        for (Biome gentle : {Biome::everbloom_wilds, Biome::everbloom_wilds, Biome::gloamfen})
            if (has(gentle)) homes.push_back(gentle);
    // Last resort: the first open biome.
    for (int i = 0; homes.empty(); ++i)
        if (has(static_cast<Biome>(i))) homes.push_back(static_cast<Biome>(i));
    return homes[salt(Chance::home) % homes.size()];
}

}
