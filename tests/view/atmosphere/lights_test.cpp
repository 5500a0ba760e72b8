#include "view/atmosphere/lighting.hpp"

#include <gtest/gtest.h>

#include <algorithm>

namespace qf {

static Light light_at(Vec2 place, float radius = 10) {
    Light light;
    light.place = place;
    light.radius = radius;
    return light;
}

TEST(LightsTest, are_sorted_by_distance) {
    constexpr Rect seen{{0, 0}, {200, 100}};
    std::vector<Light> lights = lights_in(
        {light_at({150, 50}), light_at({100, 60}, 5), light_at({100, 40}, 6), light_at({101, 50})}, seen);
    ASSERT_EQ(lights.size(), 4u);
    EXPECT_EQ(lights[0].place, Vec2(101, 50));
    EXPECT_EQ(lights[1].radius, 5);
    EXPECT_EQ(lights[2].radius, 6);
    EXPECT_EQ(lights[3].place, Vec2(150, 50));
}

TEST(LightsTest, lamps_out_of_reach_of_the_view_are_left_out) {
    constexpr Rect seen{{0, 0}, {200, 100}};
    for (auto [place, reaches] : {std::pair{Vec2(221, 50), true},
                                  {Vec2(223, 50), false},
                                  {Vec2(100, 114), true},
                                  {Vec2(100, 115), false},
                                  {Vec2(-30, 50), false}})
        EXPECT_EQ(lights_in({light_at(place)}, seen).size(), reaches ? 1u : 0u) << place.x << " " << place.y;
}

TEST(LightsTest, lights_of_a_fight_never_replace_lamps) {
    std::vector<Light> lights(40, light_at({100, 50}));
    for (float x : {10.0f, 190.0f}) lights.push_back(Lamp{.place = {x, 50}}.at(0, 0));
    const std::vector<Light> shown = lights_in(lights, {{0, 0}, {200, 100}});
    EXPECT_EQ(shown.size(), Lighting::max_passing + 2);
    EXPECT_EQ(std::ranges::count(shown, true, &Light::lasts), 2);
}

TEST(LightsTest, a_lamp_flickers_within_its_limits) {
    Lamp candle{.strength = 0.8f, .flicker = 0.3f}, beacon{.strength = 1, .flicker = 1};
    float least = 1, most = 0;
    for (int i = 0; i < 2000; ++i) {
        float energy = candle.at(i * 0.05, 0.5f).energy;
        least = std::min(least, energy), most = std::max(most, energy);
        EXPECT_LE(beacon.at(i * 0.05, 1).energy, 1);
    }
    EXPECT_GE(least, 0.8f * 0.94f - 1e-4f);
    EXPECT_LE(most, 0.8f * 1.06f + 1e-4f);
    EXPECT_GT(most - least, 0.05f);
}

TEST(LightsTest, the_darkness_of_the_night_is_a_setting) {
    Color noon = skylight(0, 0.9f), dark = skylight(90, 0), lifted = skylight(90, 1);
    EXPECT_EQ(noon, Color());
    EXPECT_LT(dark.g, 0.3f);
    EXPECT_GT(lifted.g, 1.6f * dark.g);
    EXPECT_GT(lifted.b, lifted.r);
}

}
