#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/frames/enemy_marks.hpp"
#include "game/stage/health_bars.hpp"

#include <optional>

// The health of enemies, over their heads and at the top of the screen.
namespace qf::enemy_health {

using enemy_marks::Design;

inline constexpr Color blood(0xe45267);

// Stretches the bar to the rectangle. In reverse it empties from the left, like the second of two bars.
void draw_bar(Canvas& canvas, Rect at, float share, BarStyle style, Color tint = blood, bool reverse = false,
              Design design = Design::plain);
Color theme_tint(Design design, std::optional<Color> accent = std::nullopt);

// Returns the share that is drawn: in whole pixels of its channel, and never empty while any health is left.
float fill_fraction(float share, float channel_width);

constexpr BarStyle body_style(bool elite, bool boss) {
    return boss ? BarStyle::boss : elite ? BarStyle::elite : BarStyle::common;
}
Rect body_rect(float radius, float top, BarStyle style);  // `top` is that of the body's art
float nameplate_top(float top, BarStyle style);
void draw_level(Canvas& canvas, Rect bar, int level);  // to its left

}
