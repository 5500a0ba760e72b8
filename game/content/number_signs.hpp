#pragma once

#include <string_view>

namespace qf {

// The characters of damage numbers, in the order of their pictures.
inline constexpr std::string_view number_signs = "0123456789k.-";

}
