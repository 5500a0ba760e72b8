#pragma once

#include <string_view>

namespace qf {

// What damage numbers are written with, in the order of their pictures.
inline constexpr std::string_view number_signs = "0123456789k.-";

}
