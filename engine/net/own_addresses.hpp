#pragma once

#include <string>
#include <vector>

namespace qf {

// Where others in the same network reach this machine, as numbers with dots.
std::vector<std::string> own_addresses();

}
