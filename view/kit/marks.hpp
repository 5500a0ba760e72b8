#pragma once

#include "engine/ui/look.hpp"

// The small pictures of the theme, drawn in whole logical pixels from the palette: there is nothing to load.
namespace qf::theme {

void paint_shell(Canvas& canvas, Rect at);  // the brass frame of a panel, and the ground in it
void paint_switch(Canvas& canvas, Vec2 at, ui::State state, bool on);
void paint_tick(Canvas& canvas, Vec2 at, ui::State state, bool on);
void paint_arrow(Canvas& canvas, Vec2 at, ui::State state, bool on);
void paint_rune(Canvas& canvas, Vec2 at, ui::State state, bool on);  // the grip of a slider

}
