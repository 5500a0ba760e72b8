#pragma once

#include <optional>
#include <string_view>

namespace qf {

// A finite number that is the whole text, as "0.25" or "-3e4".
std::optional<double> parse_number(std::string_view text);

}
