#pragma once

#include "game/stage/stage.hpp"
#include "game/world/frontier_weather.hpp"

namespace qf {

// What the sky does over a hunter.
WORDS(Weather, local, clear, rain, snow, blizzard, ash, crimson);

struct LocalSky {
    Biome biome = biomes::default_biome;
    Weather weather = Weather::local;
    bool operator==(const LocalSky&) const = default;
};

// The sky that the player wants, or else the one that passes there: a dragon's, a front, or that of the
// biome.
Weather weather_over(Biome biome, int phase, bool near_red_storm, Sky wanted, Sky leader = Sky::local);
LocalSky sky_over(const Stage& stage, Vec2 at);

}
