#pragma once

#include "engine/bench/bench.hpp"
#include "game/session/session.hpp"

namespace qf::bench {

// The last hunter who was made on the workbench plays on; `--class mage` makes another one. True: they are
// new.
bool log_in_guest(Session& session, const Arguments& given);

}
