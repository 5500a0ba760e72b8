#pragma once

#include "engine/base/arguments.hpp"

// The commands that train nets and judge them; main.cpp lists them. Gives the program's exit code, or nothing
// when there is no such command.
std::optional<int> run_league(const qf::Arguments& given);
