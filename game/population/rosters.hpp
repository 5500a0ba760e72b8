#pragma once

#include "engine/base/rng.hpp"
#include "game/content/biome.hpp"

#include <array>
#include <map>
#include <span>

// Which species live where. Each country has a handful of them, chosen by the world's seed, and again at each
// level of its hunter. Each territory has two of these that walk and one that casts, so that neighbouring
// packs belong together.
namespace qf {

struct CreatureEntry;

using Species = const CreatureEntry*;  // points into the content, which stays loaded

struct BiomeRoster {
    std::vector<Species> ground, casters;
};

// Picks are spread over families: species with the same silhouette.
using FamilyCounts = std::map<std::string_view, int>;
std::string_view roster_family(const CreatureEntry& entry);
Species pick_roster_species(std::span<const Species> pool, Rng& rng, FamilyCounts& counts);  // null: empty

// A pack is led by the first species of its territory, sometimes by the second, and a few others join it.
constexpr double pack_off_species = 0.19;
Species frontier_pack_species(std::span<const Species> ground, Rng& rng);
std::vector<Species> pack_stray_pool(std::span<const Species> ground, Species lead);

// A territory is a square of a chunk's size, with its middle on a corner of chunks.
Vec2i territory_of(Vec2 at);

class Rosters {
public:
    explicit Rosters(std::uint32_t world_seed) : seed_(world_seed) {}

    const BiomeRoster& of(Biome biome, int hunter_level);
    BiomeRoster of_territory(Biome biome, Vec2i territory, int hunter_level);

private:
    struct CachedRoster {
        int level = 0;  // 0: not made yet
        BiomeRoster roster;
    };
    BiomeRoster make(Biome biome, int hunter_level) const;

    std::uint32_t seed_;
    std::array<CachedRoster, biome_count> cache_;
};

}
