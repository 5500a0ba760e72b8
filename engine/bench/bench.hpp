#pragma once

#include "engine/base/arguments.hpp"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What the workbench offers. Each command, check and measurement registers itself in one line, in a source
// named *_bench.cpp that is compiled only into the workbench:
//
//     static const bench::Command loot{"loot", "CLASS LEVEL  shares by rarity and base", show_loot};
namespace qf::bench {

struct Command {
    std::string name, help;
    std::function<int(const Arguments&)> run;  // returns the program's exit code
    Command(std::string name, std::string help, std::function<int(const Arguments&)> run);
};

// Checks one kind of content and reports each error with its file and key.
using Report = std::function<void(std::string_view file, std::string_view key, std::string_view fault)>;
struct Check {
    std::string name;
    std::function<void(const Report&)> run;
    bool plays;  // the game, which faulty content may crash: it only runs if all other checks found nothing
    Check(std::string name, std::function<void(const Report&)> run, bool plays = false);
};

// Measures a value that must stay within a bound.
struct Measure {
    std::string name, unit;
    double bound;
    std::function<double()> run;
    Measure(std::string name, std::string unit, double bound, std::function<double()> run);
};

std::span<const Command* const> commands();
std::span<const Check* const> checks();
std::span<const Measure* const> measures();

// Processor time used so far, which doesn't depend on how busy the machine is: of the calling thread, or of
// the whole program if other threads share the work.
enum class CpuTimeOf { thread, program };
double cpu_time_ms(CpuTimeOf whose = CpuTimeOf::thread);

// The median time that `work` takes, after one warm-up.
double milliseconds(const std::function<void()>& work, int runs = 15, CpuTimeOf whose = CpuTimeOf::thread);

}
