#pragma once

#include "engine/bench/bench.hpp"
#include "game/builds/typical_hunter.hpp"
#include "game/session/session.hpp"

namespace qf::bench {

// Logs in the last hunter of the workbench. `--class mage` creates a new one, and so does `--life new` (owns
// nothing), `--life ordinary`, or `--life full` (can't carry more). Returns true if the hunter is new.
bool log_in_bench_hunter(Session& session, const Arguments& given);

// The next screen of a script continues with this hunter. The times of saves can't tell: a script may save
// two hunters within one tick of the file system's clock.
void pass_on_hunter(const std::string& name);

// Creates a hunter with the skills, points and gear of `as`.
void log_in_copy_of(Session& session, const TypicalHunter& as);

// Finds items until `count` are in the bag, and wears the first of each kind.
void find_things(Session& session, std::size_t count);

// Saves, and describes what a login would load now, for scripts.
std::vector<std::string> saved_lines(Session& session);

}
