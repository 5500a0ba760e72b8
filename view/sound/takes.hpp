#pragma once

#include "view/sound/synth.hpp"

// The large sounds and those that vary: each has a body, an attack and a character of its own.
namespace qf::takes {

constexpr int meteor_rate = 32000;

synth::Wave weapon_contact(int take);  // 0 and 1
synth::Wave meteor_impact(int take);   // 0 to 2: the first is the largest; at `meteor_rate`
synth::Wave storm_charge(bool red);    // one second that grows until the lightning strikes
synth::Wave storm_impact(bool red, bool triple);

}
