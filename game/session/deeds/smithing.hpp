#pragma once

#include "game/career/smithing.hpp"
#include "game/session/session.hpp"

// What players have smiths and enchanters do. `shown` is the piece as the player saw it when they agreed.
namespace qf::deeds {

enum class Forging : std::uint8_t { refused, failed, done };  // a failure costs as much as a success
Forging upgrade_gear(Session& session, const ItemRecord& shown);
bool enchant_gear(Session& session, const ItemRecord& shown);

}
