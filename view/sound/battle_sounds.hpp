#pragma once

#include "engine/audio/sound.hpp"

// What one hears of armies from a hill. The first three go on for as long as one likes.
namespace qf::sfx {

const Sound& army_marches();  // feet, harness and drums
const Sound& armies_clash();  // steel on steel, everywhere at once
const Sound& army_roars();    // a thousand voices
const Sound& horn(bool ours);

}
