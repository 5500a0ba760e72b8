#include "game/content/check_reading.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/land/worldgen/sights.hpp"

#include <algorithm>

// Checks the content of which the world is made: biomes, lairs and sights.
using namespace qf;

namespace {

void check_biomes(const bench::Report& report) {
    constexpr std::string_view file = "hunt_biome_presentation.json";
    for (int i = 0; i < biome_count; ++i) {
        auto biome = static_cast<Biome>(i);
        const BiomeProfile& profile = biomes::profile(biome);
        const BiomeProfile& standard = biomes::profile(biomes::default_biome);
        if (&profile != &standard && profile.tones == standard.tones)
            report(file, word_of(biome), "has no profile");
        if (profile.elements.empty()) report(file, word_of(biome), "has no elements");
    }
    if (biomes::profile(Biome::eclipse_cliffs).regional_legends.empty())
        report(file, word_of(Biome::eclipse_cliffs), "has no regional legends");
}

void check_places(const bench::Report& report) {
    constexpr std::string_view file = "world_places.json";
    check_reading<WorldPlaces>(report, "world_places");
    if (world_places().lairs.empty()) report(file, "lairs", "there are none");
    for (const SightPlan& sight : world_places().sights) {
        bool rows_fit = std::all_of(sight.plan.begin(), sight.plan.end(), [&](const std::string& row) {
            return row.size() == sight.plan[0].size() &&
                   row.find_first_not_of(" Wo#.f~=") == std::string::npos;
        });
        if (sight.plan.empty() || !rows_fit)
            report(file, sight.id, "its rows differ in length or contain an unknown character");
        else if (std::max(sight.width(), sight.height()) > 26)
            report(file, sight.id, "doesn't fit into a quarter of a chunk");
    }
}

const bench::Check checks[] = {{"biomes", check_biomes}, {"places of the world", check_places}};

}
