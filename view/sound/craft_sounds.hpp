#pragma once

#include "engine/audio/sound.hpp"

// How it sounds when somebody in the Haven works on what belongs to a hunter.
namespace qf::sfx {

const Sound& anvil_struck();
const Sound& steel_refused();
const Sound& spirit_bound();

}
