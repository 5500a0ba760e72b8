#include "engine/app/held_device.hpp"

#include <SDL.h>

namespace qf::held_device {

bool has_touch_screen() {
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
        if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT) return true;
    return false;
}

void show_keyboard(bool shown) {
    if (SDL_HasScreenKeyboardSupport()) shown ? SDL_StartTextInput() : SDL_StopTextInput();
}

void rumble(float, float, double) {}  // nobody holds a desktop

}
