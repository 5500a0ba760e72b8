#pragma once

#include "engine/base/arguments.hpp"

namespace qf {

int host_hunt(const Arguments& given);  // returns when the program gets SIGINT, SIGTERM or SIGHUP

}
