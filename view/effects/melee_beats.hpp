#pragma once

#include "view/effects/class_cast_fx.hpp"

namespace qf {

// One blow of a sequence: a dash that cuts, a sweep, a charge, and the storm or fire that breaks out of it.
void draw_melee_beat(Canvas& canvas, const ClassCast& cast, bool detail);

}
