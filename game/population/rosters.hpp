#pragma once

#include "engine/base/rng.hpp"
#include "game/content/biome.hpp"

#include <array>
#include <map>
#include <span>

// Which species live where. Each country has a handful of them, drawn from the seed of the world and anew
// with each level of its hunter; and of those a stretch of land has two who walk and one who casts, so that
// packs that stand together are of one clan.
namespace qf {

struct CreatureEntry;

using Species = const CreatureEntry*;  // of the content, which stays

struct BiomeRoster {
    std::vector<Species> ground, casters;
};

// Picks are spread over families: those with one silhouette.
using FamilyCounts = std::map<std::string_view, int>;
std::string_view roster_family(const CreatureEntry& entry);
Species pick_roster_species(std::span<const Species> pool, Rng& rng, FamilyCounts& counts);  // null: empty

// A pack is led by the first who lives there, now and then by the second, and a few of others stray among it.
constexpr double pack_off_species = 0.19;
Species frontier_pack_species(std::span<const Species> ground, Rng& rng);
std::vector<Species> pack_stray_pool(std::span<const Species> ground, Species lead);

// A square of a chunk's size with its middle on a corner of chunks.
Vec2i territory_of(Vec2 at);

class Rosters {
public:
    explicit Rosters(std::uint32_t world_seed) : seed_(world_seed) {}

    const BiomeRoster& of(Biome biome, int hunter_level);
    BiomeRoster of_territory(Biome biome, Vec2i territory, int hunter_level);

private:
    struct CachedRoster {
        int level = 0;  // 0: never
        BiomeRoster roster;
    };
    BiomeRoster make(Biome biome, int hunter_level) const;

    std::uint32_t seed_;
    std::array<CachedRoster, biome_count> cache_;
};

}
