#pragma once

#include "engine/base/arguments.hpp"
#include "engine/files/files.hpp"

// The repository in the folder --repo, or else in the current one. Returns "" if it isn't this game's.
qf::files::Path given_repository(const qf::Arguments& given);

// Runs one of the commands that train and judge nets, which main.cpp lists. Returns the program's exit code,
// or nothing if there is no such command.
std::optional<int> run_league(const qf::Arguments& given);
