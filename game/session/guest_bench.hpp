#pragma once

#include "engine/bench/bench.hpp"
#include "game/builds/typical_hunter.hpp"
#include "game/session/session.hpp"

namespace qf::bench {

// The last hunter who was made on the workbench plays on; `--class mage` makes another one. So does
// `--life new`, who owns nothing, `--life ordinary`, or `--life full`, who can't carry more. True: they are
// new.
bool log_in_bench_hunter(Session& session, const Arguments& given);

// Somebody new, with what that one has learned, and wears.
void log_in_copy_of(Session& session, const TypicalHunter& as);

// Finds things until so many are in the bag, and wears the first of each kind.
void find_things(Session& session, std::size_t count);

// What a new login would find, for scripts.
std::vector<std::string> saved_lines(Session& session);

}
