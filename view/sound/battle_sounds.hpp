#pragma once

#include "engine/audio/sound.hpp"

// The sounds of armies, heard from a hill. The first three are loops.
namespace qf::sfx {

const Sound& army_marches();  // feet, harness and drums
const Sound& armies_clash();  // steel on steel, everywhere at once
const Sound& army_roars();    // a thousand voices
const Sound& horn(bool ours);

}
