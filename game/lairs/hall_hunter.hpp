#pragma once

#include "game/builds/build_catalog.hpp"

namespace qf {

// The hunter who fights in the hall for another program, which sends a build of its own only for a lair.
const BuildDef& hall_hunter();

}
