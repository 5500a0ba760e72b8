#pragma once

#include "game/session/accounts.hpp"

namespace qf::accounts {

// Whom a host keeps for the parties at that port; none: their first one makes a new hunter.
std::optional<SaveListRow> party_hunter(int port);

}
