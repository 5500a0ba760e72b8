#pragma once

#include "engine/base/arguments.hpp"

namespace qf {

int host_hunt(const Arguments& given);  // until somebody ends the program

}
