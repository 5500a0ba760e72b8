#pragma once

#include "engine/base/arguments.hpp"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What the workbench offers. Each command, check and measurement is registered in one line beside what it
// shows, in a source named *_bench.cpp that only the workbench takes:
//
//     static const bench::Command loot{"loot", "CLASS LEVEL  shares by rarity and base", show_loot};
namespace qf::bench {

struct Command {
    std::string name, help;
    std::function<int(const Arguments&)> run;  // gives the program's exit code
    Command(std::string name, std::string help, std::function<int(const Arguments&)> run);
};

// Looks through one kind of content and says each fault with its file and key.
using Report = std::function<void(std::string_view file, std::string_view key, std::string_view fault)>;
struct Check {
    std::string name;
    std::function<void(const Report&)> run;
    Check(std::string name, std::function<void(const Report&)> run);
};

// Measures one figure that has a bound.
struct Measure {
    std::string name, unit;
    double bound;
    std::function<double()> run;
    Measure(std::string name, std::string unit, double bound, std::function<double()> run);
};

std::span<const Command* const> commands();
std::span<const Check* const> checks();
std::span<const Measure* const> measures();

// Processor time, since the clock of a busy machine lies: of the thread that asks, or of the whole program,
// where others work for it.
enum class CpuTimeOf { thread, program };
double cpu_time_ms(CpuTimeOf whose = CpuTimeOf::thread);  // so far

// The median that `work` takes, after one warm-up.
double milliseconds(const std::function<void()>& work, int runs = 15, CpuTimeOf whose = CpuTimeOf::thread);

}
