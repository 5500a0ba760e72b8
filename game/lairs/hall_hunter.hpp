#pragma once

#include "game/builds/build_catalog.hpp"

namespace qf {

// Who fights in the hall for another program. It tells of its own hunter only where they go down into a lair.
const BuildDef& hall_hunter();

}
