#pragma once

#include "paint/toolbox/painting.hpp"

#include <span>
#include <string_view>

namespace qf::paint {

// The great ruins of the fen: bone-pale stone that cold light has cracked open.
std::span<const std::string_view> fen_ruin_names();
Painting fen_ruin(std::string_view name, bool mirrored, bool overgrown);

}
