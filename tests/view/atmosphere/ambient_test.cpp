#include "view/atmosphere/ambient.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(Weather, depends_on_the_country_unless_the_player_chose_one) {
    struct Case {
        Biome biome;
        int phase;
        bool dragon;
        Sky wanted, leader;
        Weather expected;
    };
    constexpr Biome wilds = Biome::everbloom_wilds, peaks = Biome::palecrown_peaks,
                    ashes = Biome::cinderwastes;
    for (const Case& c : {Case{wilds, 1, false, Sky::local, Sky::local, Weather::rain},
                          {peaks, 1, false, Sky::local, Sky::local, Weather::blizzard},
                          {ashes, 1, false, Sky::local, Sky::local, Weather::ash},
                          {ashes, 2, false, Sky::local, Sky::rain, Weather::local},
                          {ashes, 1, true, Sky::local, Sky::local, Weather::crimson},
                          {wilds, 1, true, Sky::clear, Sky::rain, Weather::clear},
                          {wilds, 0, false, Sky::leader, Sky::snow, Weather::snow},
                          {wilds, 0, true, Sky::leader, Sky::leader, Weather::crimson},
                          {peaks, 1, false, Sky::leader, Sky::local, Weather::blizzard}})
        EXPECT_EQ(weather_over(c.biome, c.phase, c.dragon, c.wanted, c.leader), c.expected)
            << static_cast<int>(c.biome) << ' ' << c.phase;
}

TEST(Ambient, depends_on_the_players_settings) {
    Ambient ambient;
    for (auto [weather, effects, groups] : {std::tuple(Weather::rain, 0.0f, 10u),
                                            {Weather::rain, 0.5f, 35u},
                                            {Weather::rain, 1.0f, 60u},
                                            {Weather::crimson, 0.5f, 61u},
                                            {Weather::crimson, 1.0f, 112u}}) {
        ambient.turn_to({Biome::gloamfen, weather});
        ambient.effects = effects;
        EXPECT_EQ(ambient.shown(), groups);
    }
}

TEST(Ambient, changes_the_air_slowly) {
    Ambient ambient;
    ambient.turn_to({Biome::gloamfen, Weather::clear});
    EXPECT_EQ(ambient.air().openness, 1);  // the first sky applies at once
    ambient.turn_to({Biome::gloamfen, Weather::rain});
    ambient.step(0.1f);
    EXPECT_GT(ambient.air().openness, 0.8f);
    for (int i = 0; i < 20; ++i) ambient.step(0.1f);
    EXPECT_NEAR(ambient.air().openness, 0.38f, 0.01f);
}

TEST(Ambient, flashes_while_a_red_storm_is_near) {
    const Rect seen{{0, 0}, {800, 450}};
    auto flashes_in = [&seen](Ambient& ambient, double seconds) {
        int flashes = 0;
        bool bright = false;
        for (double s = 0; s < seconds; s += 0.02) {
            ambient.step(0.02f);
            const bool now = ambient.flash(seen) && ambient.flash(seen)->energy > 0.1f;
            flashes += now && !bright;
            bright = now;
        }
        return flashes;
    };
    Ambient ambient;
    ambient.turn_to({Biome::everbloom_wilds, Weather::crimson});
    EXPECT_GE(flashes_in(ambient, 10), 2);
    ambient.turn_to({Biome::everbloom_wilds, Weather::local});
    flashes_in(ambient, 1.5);
    EXPECT_EQ(flashes_in(ambient, 10), 0);
}

}
