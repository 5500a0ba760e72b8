#include "game/world/frontier_weather.hpp"

#include "game/content/hunt_biomes.hpp"

namespace qf::frontier_weather {

int phase(std::uint64_t steps) {
    constexpr std::uint64_t period = 90 * 60;
    return static_cast<int>(steps / period % 4);
}

Front sky(Biome biome, int phase) {
    if (phase != 1) return Front::none;
    switch (biomes::profile(biome).weather) {
        case AirKind::snow: return Front::blizzard;
        case AirKind::embers: return Front::ash;
        default: return Front::rain;
    }
}

static bool suits(std::string_view element, Front front) {
    switch (front) {
        case Front::rain: return element == "storm" || element == "venom" || element == "earth";
        case Front::ash: return element == "fire";
        case Front::blizzard: return element == "frost";
        case Front::none: break;
    }
    return false;
}

const CreatureEntry& resident(const CreatureEntry& entry, std::span<const CreatureEntry* const> ground,
                              Front front) {
    if (front == Front::none || ground.size() < 2) return entry;
    const bool only_the_first = suits(ground[0]->element, front) && !suits(ground[1]->element, front);
    return *ground[only_the_first ? 0 : 1];
}

}
