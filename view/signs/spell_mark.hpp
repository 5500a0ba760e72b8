#pragma once

#include "engine/canvas/canvas.hpp"

#include <string_view>

namespace qf {

constexpr Color sign_outline(0x131b24);  // the dark line that parts them from any ground

// Draws what spell_sigil::resolve named, in a circle. Every mark has a dark line under it.
void draw_spell_mark(Canvas& canvas, Vec2 center, float radius, std::string_view style, Color tint);

}
