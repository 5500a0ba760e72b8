#pragma once

#include <string>
#include <vector>

namespace qf {

// The IPv4 addresses at which others in the same network can reach this machine.
std::vector<std::string> own_addresses();

}
