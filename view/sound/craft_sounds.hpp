#pragma once

#include "engine/audio/sound.hpp"

// The sounds of people in the Haven who work on a hunter's things.
namespace qf::sfx {

const Sound& anvil_struck();
const Sound& steel_refused();
const Sound& spirit_bound();

}
