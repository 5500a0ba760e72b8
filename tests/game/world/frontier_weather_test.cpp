/*
 * Checks when a weather front is in the sky and which species it brings out. The tick gives a
 * phase, the phase and the biome give the front, and the front picks a species from those of the
 * ground or leaves the stray.
 */
#include "game/world/frontier_weather.hpp"
#include "game/content/creature_entry.hpp"

#include <gtest/gtest.h>

using namespace qf;
using frontier_weather::Front;

static CreatureEntry of_element(const char* element) {
    CreatureEntry entry;
    entry.element = element;
    return entry;
}

TEST(FrontierWeather, a_front_passes_every_six_minutes) {
    constexpr std::uint64_t second = 60;
    // The blizzard lasts from second 90 up to but not including 180, and 450 is 90 plus one round
    // of 360.
    for (const auto& [at_s, front] : {std::pair(89, Front::none),
                                      {90, Front::blizzard},
                                      {179, Front::blizzard},
                                      {180, Front::none},
                                      {450, Front::blizzard}}) {
        const int phase = frontier_weather::phase(static_cast<std::uint64_t>(at_s) * second);
        EXPECT_EQ(frontier_weather::sky(Biome::palecrown_peaks, phase), front) << at_s;
    }
}

TEST(FrontierWeather, some_species_appear_only_with_a_front) {
    const CreatureEntry fire = of_element("fire"), plain = of_element("physical"),
                        other = of_element("physical"), stray = of_element("shadow");
    struct Case {
        std::vector<const CreatureEntry*> ground;
        Front front;
        const CreatureEntry* comes;
    };
    // Ash picks the fire species wherever it is listed, but a ground with a single species keeps
    // the stray.
    for (const Case& one : {Case{{&fire, &plain}, Front::ash, &fire},
                            {{&plain, &fire}, Front::ash, &fire},
                            {{&plain, &other}, Front::rain, &other},
                            {{&fire, &plain}, Front::none, &stray},
                            {{&fire}, Front::ash, &stray}})
        EXPECT_EQ(&frontier_weather::resident(stray, one.ground, one.front), one.comes);
}
