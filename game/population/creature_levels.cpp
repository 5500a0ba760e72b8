/*
 * A country's level floor comes from a fixed case or from its unlock rule, and the spawn level is
 * the highest of what the hunter, the species and that floor ask for.
 */
#include "game/population/creature_levels.hpp"

#include "engine/base/hash.hpp"
#include "game/career/biomes.hpp"
#include "game/content/creature_entry.hpp"
#include "game/content/progression.hpp"
#include "game/content/tiles.hpp"

#include <algorithm>

namespace qf {

// The level that opens the country. Countries that aren't opened by a level have a fixed floor.
static int floor_of(Biome biome) {
    switch (biome) {
        case Biome::vesper_marches: return 8;
        case Biome::duduzivor_keep: return 30;
        case Biome::veilbone_temple: return 36;
        default: break;
    }
    // A country without a definition or a level rule ends up at 1.
    const BiomeUnlockEntry* country = biomes::biome_definition(word_of(biome));
    const BiomeUnlockRule* rule = country ? country->rule_of(BiomeEvent::level) : nullptr;
    return rule ? rule->target : 1;
}

int region_level(Biome biome) {
    // Built on the first call and kept, so later calls only index the table.
    static const auto floors = [] {
        std::array<int, biome_count> floors{};
        for (int i = 0; i < biome_count; ++i)
            floors[static_cast<std::size_t>(i)] = floor_of(static_cast<Biome>(i));
        return floors;
    }();
    return floors[static_cast<std::size_t>(biome)];
}

int hunt_spawn_level(Vec2 at, Biome biome, const CreatureEntry& entry, int hunter_level) {
    constexpr float gentle_middle = 40 * tile_size;
    const int least = std::max(hunter_level, entry.min_level);
    if (glm::length(at) < gentle_middle) return least;
    const int floor = region_level(biome);
    const Vec2i tile(at / static_cast<float>(tile_size));
    // The spread is hashed from the tile, so a tile gives the same value each time: floor 30
    // yields 30 to 34. Floor 1 gets none, which leaves the hunter's and the species' levels to
    // decide.
    const int more = floor > 1 ? static_cast<int>(hash32(tile.x, tile.y) % 5) : 0;
    return progression::clamp_level(std::max(floor + more, least));
}

}
