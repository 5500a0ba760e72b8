#pragma once

#include "screens/hunt/hunt.hpp"

namespace qf::bench {

// Somebody practised plays the hunter of this screen, or stops. Panels, offers and the way home stay the
// script's.
void lead_by_practised_hands(const HuntScreen& screen, bool led);

}
