#pragma once

#include "engine/ui/text_target.hpp"

#include <optional>

// What a phone or tablet has in place of keys and a gamepad.
namespace qf::held_device {

bool has_touch_screen();
// On the screen, for a field that ends so far down: a share of the window's height.
void show_keyboard(const std::optional<ui::TextTarget>& field, float end);
void rumble(float weak, float strong, double seconds);

}
