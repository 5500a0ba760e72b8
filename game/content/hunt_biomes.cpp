#include "game/content/hunt_biomes.hpp"

#include "game/content/load.hpp"

namespace qf::biomes {

using Profiles = std::array<BiomeProfile, biome_count>;

static Profiles load() {
    auto file = load_content<std::map<Biome, BiomeProfile>>("hunt_biome_presentation");
    Profiles profiles;
    profiles.fill(file[default_biome]);
    for (auto& [biome, profile] : file) profiles[static_cast<std::size_t>(biome)] = std::move(profile);
    return profiles;
}

const BiomeProfile& profile(Biome biome) {
    static const Profiles profiles = load();
    return profiles[static_cast<std::size_t>(biome)];
}

const BiomeProfile& profile(std::string_view id) {
    return profile(from_word<Biome>(id).value_or(default_biome));
}

const CreatureEntry& weakest_version(const CreatureEntry& species) {
    for (int biome = 0; biome < biome_count; ++biome)
        for (const CreatureEntry& later : profile(static_cast<Biome>(biome)).signature_species)
            if (later.id == species.id && later.min_level > species.min_level) return later;
    return species;
}

}
