#pragma once

#include "engine/canvas/canvas.hpp"

#include <string_view>

namespace qf {

constexpr Color sign_outline(0x131b24);  // the dark line that sets signs off from any ground

// Draws the mark with the name that spell_sigil::resolve returned, in a circle with a dark line under it.
void draw_spell_mark(Canvas& canvas, Vec2 center, float radius, std::string_view style, Color tint);

}
