#pragma once

#include "game/stage/stage.hpp"
#include "game/world/frontier_weather.hpp"

namespace qf {

// The weather over a hunter.
WORDS(Weather, local, clear, rain, snow, blizzard, ash, crimson);

struct LocalSky {
    Biome biome = biomes::default_biome;
    Weather weather = Weather::local;
    bool operator==(const LocalSky&) const = default;
};

// The weather that the player has chosen, or else what passes there: a dragon's storm, a front, or the
// biome's own weather.
Weather weather_over(Biome biome, int phase, bool near_red_storm, Sky wanted, Sky leader = Sky::local);
LocalSky sky_over(const Stage& stage, Vec2 at);

}
