#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/world/spell_rifts.hpp"

namespace qf {

void draw_spell_rift(Canvas& canvas, const SpellRift& rift);  // below all who stand on the ground

}
