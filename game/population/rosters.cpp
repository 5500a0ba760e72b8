#include "game/population/rosters.hpp"

#include "engine/base/hash.hpp"
#include "game/career/biomes.hpp"
#include "game/content/bestiary_catalog.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/content/tiles.hpp"
#include "game/creatures/archetypes.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {

std::string_view roster_family(const CreatureEntry& entry) {
    if (!entry.bundle.empty()) return entry.bundle;
    return word_of(kind_from_word(entry.archetype));
}

Species pick_roster_species(std::span<const Species> pool, Rng& rng, FamilyCounts& counts) {
    if (pool.empty()) return nullptr;
    int fewest = std::numeric_limits<int>::max();
    std::vector<Species> candidates;
    for (Species species : pool) {
        const int count = counts[roster_family(*species)];
        if (count < fewest) candidates.clear(), fewest = count;
        if (count == fewest) candidates.push_back(species);
    }
    const Species picked = rng.pick(candidates);
    counts[roster_family(*picked)] = fewest + 1;
    return picked;
}

Species frontier_pack_species(std::span<const Species> ground, Rng& rng) {
    constexpr double led_by_the_second = 0.18;
    if (ground.empty()) return nullptr;
    return ground.size() > 1 && rng.chance(led_by_the_second) ? ground[1] : ground[0];
}

std::vector<Species> pack_stray_pool(std::span<const Species> ground, Species lead) {
    std::vector<Species> strays;
    if (!lead) return strays;
    auto take = [&](auto differs) { std::ranges::copy_if(ground, std::back_inserter(strays), differs); };
    take([&](Species one) { return roster_family(*one) != roster_family(*lead); });
    if (strays.empty()) take([&](Species one) { return one->id != lead->id; });
    return strays;
}

Vec2i territory_of(Vec2 at) { return chunk_of(at + chunk_size / 2.0f); }

const BiomeRoster& Rosters::of(Biome biome, int hunter_level) {
    CachedRoster& made = cache_[static_cast<std::size_t>(biome)];
    if (made.level != hunter_level) made = {hunter_level, make(biome, hunter_level)};
    return made.roster;
}

BiomeRoster Rosters::of_territory(Biome biome, Vec2i territory, int hunter_level) {
    const BiomeRoster& all = of(biome, hunter_level);
    const std::size_t origin =
        hash32(territory.x, territory.y, std::int64_t(seed_) * biome_count + static_cast<int>(biome));
    BiomeRoster here;
    for (std::size_t i = 0; i < all.ground.size() && here.ground.size() < 2; ++i) {
        const Species next = all.ground[(origin + i) % all.ground.size()];
        if (here.ground.empty() || roster_family(*here.ground[0]) != roster_family(*next))
            here.ground.push_back(next);
    }
    if (!all.casters.empty()) here.casters.push_back(all.casters[origin % all.casters.size()]);
    return here;
}

namespace {

bool is_open(const CreatureEntry& entry, int hunter_level) {
    const std::string& painted = entry.encounter_bundle.empty() ? entry.bundle : entry.encounter_bundle;
    return biomes::bundle_level(painted) <= hunter_level;
}

std::vector<Species> natives(const BiomeProfile& profile, int hunter_level) {
    std::vector<Species> natives;
    for (const CreatureEntry& entry : bestiary_catalog::entries(bestiary_catalog::Kind::normal))
        if (std::ranges::find(profile.elements, entry.element) != profile.elements.end() &&
            is_open(entry, hunter_level))
            natives.push_back(&entry);
    return natives;
}

// The signature species of the country, by archetype. Later ones replace earlier ones.
std::map<std::string_view, Species> signatures(const BiomeProfile& profile, int hunter_level) {
    std::map<std::string_view, Species> signatures;
    for (const CreatureEntry& entry : profile.signature_species)
        if (entry.min_level <= hunter_level) signatures[entry.archetype] = &entry;
    return signatures;
}

Species fauna(Biome biome, int hunter_level) {
    for (const auto& [home, entry] : dragon_encounters().fauna)
        if (home == word_of(biome) && entry.min_level <= hunter_level) return &entry;
    return nullptr;
}

}

// One species of each archetype, then others up to the number that the seed gives this country.
BiomeRoster Rosters::make(Biome biome, int hunter_level) const {
    constexpr int fewest = 6, most = 10;
    const BiomeProfile& profile = biomes::profile(biome);
    Rng rng(hash32(fmt::format("{}:{}", seed_, word_of(biome))));
    FamilyCounts counts;
    std::vector<Species> pool = natives(profile, hunter_level), chosen;
    auto choose = [&](Species species) {
        chosen.push_back(species);
        std::erase(pool, species);
    };

    std::vector<std::pair<std::string_view, std::vector<Species>>> roles;
    for (Species species : pool) {
        auto role = std::ranges::find(roles, species->archetype, [](const auto& role) { return role.first; });
        if (role == roles.end()) role = roles.insert(role, {species->archetype, {}});
        role->second.push_back(species);
    }
    const auto signature_of = signatures(profile, hunter_level);
    for (const auto& [role, candidates] : roles) {
        const auto signature = signature_of.find(role);
        if (signature == signature_of.end()) {
            choose(pick_roster_species(candidates, rng, counts));
        } else {
            choose(signature->second);
            counts[roster_family(*signature->second)] = 1;
        }
    }
    const auto size = static_cast<std::size_t>(rng.range(fewest, most));
    while (chosen.size() < size && !pool.empty()) choose(pick_roster_species(pool, rng, counts));
    if (const Species dragon = fauna(biome, hunter_level)) chosen.push_back(dragon);

    BiomeRoster roster;
    for (Species species : chosen)
        (kind_from_word(species->archetype) == CreatureKind::wisp ? roster.casters : roster.ground)
            .push_back(species);
    return roster;
}

}
