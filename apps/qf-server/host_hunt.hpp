#pragma once

#include "engine/bench/bench.hpp"

namespace qf {

int host_hunt(const bench::Arguments& given);  // until somebody ends the program

}
