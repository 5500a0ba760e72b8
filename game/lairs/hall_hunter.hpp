#pragma once

#include "game/builds/build_catalog.hpp"

namespace qf {

// The hunter in trials that other programs play. They send a build of their own only for lairs.
const BuildDef& hall_hunter();

}
