#include "engine/bench/bench.hpp"

#include <fmt/format.h>

using namespace qf;

static int check_content(const Arguments&) {
    int faults = 0;
    auto report = [&](std::string_view file, std::string_view key, std::string_view fault) {
        ++faults;
        fmt::print("{}: {}{}{}\n", file, key, key.empty() ? "" : ": ", fault);
    };
    for (const bench::Check* check : bench::checks()) check->run(report);
    fmt::print("{} checks, {} faults\n", bench::checks().size(), faults);
    return faults > 0 ? 1 : 0;
}

static const bench::Command content{"content", "looks for faults in everything that the game is made of",
                                    check_content};
