#pragma once

#include "game/session/accounts.hpp"

namespace qf::accounts {

// The hunter whom a host plays in parties at that port. Empty before the first party, which creates them.
std::optional<SaveListRow> party_hunter(int port);

}
