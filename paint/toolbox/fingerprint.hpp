#pragma once

#include "paint/toolbox/painting.hpp"

#include <string>
#include <string_view>

namespace qf::paint {

// Returns a short hash of the bytes, as text.
std::string fingerprint(std::string_view bytes);
std::string fingerprint(const Picture& picture);  // of its pixels alone

}
