#pragma once

#include "view/atmosphere/ambient.hpp"
#include "view/atmosphere/fog.hpp"
#include "view/atmosphere/grass_motion.hpp"
#include "view/atmosphere/lighting.hpp"
#include "view/atmosphere/sun_shadows.hpp"
#include "view/atmosphere/water_waves.hpp"
#include "view/world/dungeon_art.hpp"
#include "view/world/ground_view.hpp"
#include "view/world/march_rooks.hpp"
#include "view/world/palecrown_relief.hpp"
#include "view/world/scenery_view.hpp"
#include "view/world/trail_strip.hpp"

namespace qf {

// The world at an hour, without any bodies: land, scenery, light and air. To add a layer, give it a class
// with a draw() of its own, a depth in view/kit/depths.hpp and a line here.
//
//     world.step(seconds, {hunter, place});          // once a frame
//     ... bodies draw themselves with world.scenery().program(), queue their light and add their shadow
//     world.draw(canvas, camera, day_s);             // last, since it paints what they queued
class WorldView {
public:
    explicit WorldView(World& world);
    WorldView(const WorldView&) = delete;
    WorldView& operator=(const WorldView&) = delete;

    void step(float seconds, const std::optional<GrassMotion::Walker>& focus);
    void draw(Canvas& canvas, const Camera& camera, double day_s = 0);  // see game/world/day_cycle
    void set_effects(float level);  // how lively the player wants the world, 0 to 1

    const LandMap& land() const { return land_; }
    SceneryView& scenery() { return scenery_; }
    MarchRooks& rooks() { return rooks_; }
    Lighting& lighting() { return lighting_; }
    SunShadows& shadows() { return shadows_; }
    Fog& fog() { return fog_; }
    Ambient& ambient() { return ambient_; }
    PalecrownRelief& relief() { return relief_; }
    GrassMotion& grass() { return grass_; }
    WaterWaves& waves() { return waves_; }

private:
    void bind_lights();
    void apply_weather();

    LandMap land_;
    PalecrownRelief relief_;
    std::optional<GroundView> ground_;  // not in lairs, where floors and earth hide all of it
    TrailStrip trail_;
    SceneryView scenery_;
    std::optional<DungeonArt> dungeon_;
    MarchRooks rooks_;
    Lighting lighting_;
    SunShadows shadows_;
    Fog fog_;
    Ambient ambient_;
    GrassMotion grass_;
    WaterWaves waves_;
    double clock_s_ = 0;  // of wind and water
};

}
