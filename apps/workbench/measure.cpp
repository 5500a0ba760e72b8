#include "engine/bench/bench.hpp"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace qf;

static bool run_measure(const bench::Measure& measure) {
    const double value = measure.run();
    const bool ok = value <= measure.bound;
    fmt::print("{} {:.3g} {} {} {}\n", measure.name, value, measure.unit, measure.bound, ok ? "ok" : "over");
    return ok;
}

// Runs each measurement in a process of its own, free of the memory and threads of earlier ones.
static bool run_measure_in_child(const bench::Measure& measure) {
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child < 0) return run_measure(measure);
    if (child == 0) std::exit(run_measure(measure) ? 0 : 1);
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) fmt::print("{} was ended by signal {}\n", measure.name, WTERMSIG(status));
    return status == 0;
}

static int measure(const Arguments& arguments) {
    int measured = 0, over = 0;
    for (const bench::Measure* measure : bench::measures()) {
        if (arguments.word_count() > 0 && !measure->name.starts_with(arguments.word(0))) continue;
        ++measured;
        over += !run_measure_in_child(*measure);
    }
    if (measured == 0) fmt::print(stderr, "there is no measurement called \"{}\"\n", arguments.word(0));
    return measured == 0 || over > 0 ? 1 : 0;
}

static const bench::Command bench_command{
    "bench", "[NAME]  measures performance against limits; prints: name value unit bound ok|over", measure};
