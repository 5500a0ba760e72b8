#pragma once

#include "game/stage/happenings.hpp"

namespace qf {

// A sound at a place that only the player here hears, like that of a find. A PlaySfx would also reach the
// guests of a host, and a PlayUi would cut off a fanfare, since the interface has only one voice.
struct PrivateSound {
    PlaySfx sound;
};

}
