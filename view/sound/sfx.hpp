#pragma once

#include "engine/audio/sound.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/content/biome.hpp"
#include "game/stage/sfx.hpp"
#include "view/atmosphere/local_sky.hpp"

#include <functional>
#include <span>

// Every sound of the game. Each is made once, when it is first asked for, and is the same on every run.
namespace qf::sfx {

const Sound& sound_of(Sfx name);  // "hit" is the first of the weapon contacts
void preload();                   // makes them all now, and none in a fight

const Sound& biome_bed(Biome biome);    // the hum of a country: four seconds that repeat
const Sound& weather(Weather weather);  // as long, and silent on quiet days
void preload_biome_beds();              // both

// Makes all of these in the background, so that no hunt has to wait for them.
class Preload : public Job {
public:
    bool work() override;

private:
    std::vector<std::function<void()>> left_;
};

const Sound& ground_fire();  // the fire nearest to the listener

// Variants of a sound, or sounds that belong together. For a storm, the first is that of the blue dragon, the
// second that of the red one.
std::span<const Sound, 2> weapon_contacts();
std::span<const Sound, 3> meteor_impacts();  // by the beat of the shower
std::span<const Sound, 2> storm_charges();   // they end when the lightning strikes
std::span<const Sound, 2> storm_impacts();
std::span<const Sound, 2> storm_triple_impacts();

}
