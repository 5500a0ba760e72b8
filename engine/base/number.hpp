#pragma once

#include <optional>
#include <string_view>

namespace qf {

// Parses a finite number such as "0.25" or "-3e4". The text must contain nothing else.
std::optional<double> parse_number(std::string_view text);

}
