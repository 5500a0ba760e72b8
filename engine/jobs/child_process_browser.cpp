/*
 * Provides the same interface for browsers, where starting and finding a process both return
 * nothing, so that callers need no separate code.
 */
#include "engine/jobs/child_process.hpp"

namespace qf {

// Pages can't start programs.
std::optional<ChildProcess> ChildProcess::start(const Command&) { return std::nullopt; }
std::optional<ChildProcess> ChildProcess::find(const std::string&) { return std::nullopt; }
std::optional<Finished> run_to_end(const Command&) { return std::nullopt; }

std::string ChildProcess::mark() const { return ""; }
bool ChildProcess::running() { return false; }
std::optional<int> ChildProcess::exit_code() { return exit_code_; }
void ChildProcess::stop() {}

}
