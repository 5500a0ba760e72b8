#pragma once

#include "engine/bench/bench.hpp"

// Whether the land leads: counts what a traveller would stumble over. Part of the workbench only.
namespace qf::bench {

// workbench world --check [--seeds N] [--seed FIRST]. Fails when it finds anything.
int check_ways(const Arguments& given);

}
