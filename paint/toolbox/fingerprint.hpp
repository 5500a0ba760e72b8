#pragma once

#include "paint/toolbox/painting.hpp"

#include <string>
#include <string_view>

namespace qf::paint {

// A short name for any bytes: the same bytes, the same name.
std::string fingerprint(std::string_view bytes);
std::string fingerprint(const Picture& picture);  // of its pixels alone

}
