#include "engine/bench/bench.hpp"

#include <fmt/format.h>

using namespace qf;

static int measure(const bench::Arguments& arguments) {
    int measured = 0, over = 0;
    for (const bench::Measure* measure : bench::measures()) {
        if (arguments.words() > 0 && !measure->name.starts_with(arguments.word(0))) continue;
        ++measured;
        double value = measure->run();
        bool ok = value <= measure->bound;
        over += !ok;
        fmt::print("{} {:.3g} {} {} {}\n", measure->name, value, measure->unit, measure->bound,
                   ok ? "ok" : "over");
    }
    if (measured == 0) fmt::print(stderr, "nothing that is measured is called \"{}\"\n", arguments.word(0));
    return measured == 0 || over > 0 ? 1 : 0;
}

static const bench::Command bench_command{
    "bench", "[NAME]  measures what has a bound: name value unit bound ok|over", measure};
