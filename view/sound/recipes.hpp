#pragma once

#include "engine/audio/sound.hpp"
#include "game/stage/sfx.hpp"
#include "view/atmosphere/local_sky.hpp"
#include "view/sound/synth.hpp"

#include <array>

// The short sounds of the game and the beds of its countries, as formulas.
namespace qf::recipes {

constexpr int rate = Sound::default_rate;  // of short sounds
synth::Wave of(Sfx name);                  // empty for names without a recipe
synth::Wave anvil(bool rings);             // a hammer on steel that can be forged, or can't
synth::Wave spirit();                      // one that is bound to a thing
synth::Wave windup(Sfx name);              // of a great enemy's blow; empty for other sounds

constexpr int bed_rate = 11025;
synth::Wave biome_bed(std::array<float, 3> tones);  // can be repeated

constexpr int weather_rate = 22050;
synth::Wave weather(Weather weather);  // the same; empty for silent weather
synth::Wave ground_fire();             // at the same rate

}
