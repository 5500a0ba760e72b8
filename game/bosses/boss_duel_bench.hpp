#pragma once

#include "engine/bench/bench.hpp"

namespace qf::bench {

// A great one against somebody who dodges well, and against somebody who never does.
int show_boss_duel(const Arguments& given);

}
