#pragma once

#include "game/stage/body.hpp"

namespace qf {

// Hunters can hurt the people of a settlement, but not from inside a house. To be called in each step.
void shield_from_indoor_hunters(Body& townsman);

}
