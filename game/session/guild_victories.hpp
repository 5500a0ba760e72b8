#pragma once

#include "game/session/session.hpp"

// How often a hunter has defended the gold banner. Stored in a separate file; only solo hunters have it.
namespace qf::guild_victories {

files::Path file_of(const files::Path& character);
int count(const Session& session);
bool add(const Session& session);  // false if it can't be written; then nothing changes

}
