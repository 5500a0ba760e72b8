#pragma once

#include "engine/bench/bench.hpp"

// Checks that hunters can get everywhere, and counts the faults. Part of the workbench only.
namespace qf::bench {

// workbench world --check [--seeds N] [--seed FIRST]. Fails if it finds anything.
int check_ways(const Arguments& given);

}
