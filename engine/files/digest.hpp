#pragma once

#include <string>
#include <string_view>

namespace qf {

std::string sha256(std::string_view bytes);  // as 64 hexadecimal digits, like the program sha256sum

}
