#pragma once

#include "game/session/session.hpp"

// How often a hunter has held the gold banner. It stands in a file beside the character's own, and counts
// only while they play alone.
namespace qf::guild_victories {

files::Path file_of(const files::Path& character);
int count(const Session& session);
bool add(const Session& session);  // false: it could not be written, and has not happened

}
