#pragma once

#include "screens/hunt/hunt.hpp"

namespace qf::bench {

// Somebody practised plays the hunter of this screen, or stops. Panels, offers and the way home stay the
// script's.
void set_autoplay(const HuntScreen& screen, bool led);

}
