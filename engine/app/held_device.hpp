#pragma once

// What a phone or tablet has in place of keys and a gamepad.
namespace qf::held_device {

bool has_touch_screen();
void show_keyboard(bool shown);  // on the screen, while the player types
void rumble(float weak, float strong, double seconds);

}
