#pragma once

#include <fmt/format.h>

#include <cstdio>
#include <string_view>

namespace qf {

inline int fail(std::string_view why) {  // returns the program's exit code
    fmt::print(stderr, "qf-server: {}\n", why);
    return 1;
}

}
