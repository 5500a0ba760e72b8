#pragma once

#include "engine/ui/text_target.hpp"

#include <optional>

// What phones and tablets have instead of a keyboard and a gamepad.
namespace qf::held_device {

bool has_touch_screen();
// Shows the on-screen keyboard for a text field, or hides it. `end`: the field's lower edge, as a share of
// the window's height.
void show_keyboard(const std::optional<ui::TextTarget>& field, float end);
void rumble(float weak, float strong, double seconds);

}
