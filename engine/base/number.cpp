#include "engine/base/number.hpp"

#include <cmath>
#include <cstdlib>
#include <string>

namespace qf {

// Not every C++ library has std::from_chars for floating-point numbers.
std::optional<double> parse_number(std::string_view text) {
    if (text.empty() || text.find_first_not_of("0123456789+-.eE") != text.npos) return std::nullopt;
    const std::string copy(text);
    char* end = nullptr;
    const double number = std::strtod(copy.c_str(), &end);
    return *end == 0 && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

}
