#pragma once

#include "game/career/smithing.hpp"
#include "game/session/session.hpp"

// What players have done to their gear. `shown` is the piece that they agreed about.
namespace qf::deeds {

enum class Forging : std::uint8_t { refused, failed, done };  // what fails costs as much as what is done
Forging upgrade_gear(Session& session, const ItemRecord& shown);
bool enchant_gear(Session& session, const ItemRecord& shown);

}
