/*
 * Answers for touch and on-screen keyboards through SDL; rumble does nothing.
 */
#include "engine/app/held_device.hpp"

#include <SDL.h>

namespace qf::held_device {

bool has_touch_screen() {
    // Only direct devices count, as touchpads are listed too.
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
        if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT) return true;
    return false;
}

// The field's position is ignored here.
void show_keyboard(const std::optional<ui::TextTarget>& field, float) {
    if (SDL_HasScreenKeyboardSupport()) field ? SDL_StartTextInput() : SDL_StopTextInput();
}

void rumble(float, float, double) {}  // desktops can't vibrate

}
