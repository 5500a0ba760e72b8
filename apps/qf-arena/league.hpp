#pragma once

#include "engine/base/arguments.hpp"

// Runs one of the commands that train and judge nets, which main.cpp lists. Returns the program's exit code,
// or nothing if there is no such command.
std::optional<int> run_league(const qf::Arguments& given);
