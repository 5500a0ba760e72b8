#pragma once

#include "screens/hunt/hunt.hpp"

namespace qf::bench {

// Lets a practised bot play this screen's hunter, or stops it. Panels, offers and the way home are left to
// the script.
void set_autoplay(const HuntScreen& screen, bool on);

}
