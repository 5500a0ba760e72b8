/*
 * Decides the weather at a place without keeping state: `sky_over` collects what the stage and
 * settings say, and `weather_over` picks by precedence.
 */
#include "view/atmosphere/local_sky.hpp"

#include "game/population/great_ones.hpp"

namespace qf {

Weather weather_over(Biome biome, int phase, bool near_red_storm, Sky wanted, Sky leader) {
    using frontier_weather::Front;
    // Any choice without a case here, even a leader's own `Sky::leader`, falls through to the
    // storm and the fronts.
    switch (wanted == Sky::leader ? leader : wanted) {
        case Sky::clear: return Weather::clear;
        case Sky::rain: return Weather::rain;
        case Sky::snow: return Weather::snow;
        default: break;
    }
    if (near_red_storm) return Weather::crimson;
    switch (frontier_weather::sky(biome, phase)) {
        case Front::rain: return Weather::rain;
        case Front::ash: return Weather::ash;
        case Front::blizzard: return Weather::blizzard;
        case Front::none: break;
    }
    return Weather::local;
}

LocalSky sky_over(const Stage& stage, Vec2 at) {
    const auto* host = stage.shown<frontier_weather::HostSky>();
    const Biome biome = stage.world.biome_at(at);
    // A host's phase wins over the one from our own step count, so that guests see the host's
    // fronts.
    const int phase = host ? host->phase : frontier_weather::phase(stage.step_count);
    return {biome, weather_over(biome, phase, cruor_near(stage, at), settings().display.sky,
                                host ? host->chosen : Sky::local)};
}

}
