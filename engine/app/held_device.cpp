#include "engine/app/held_device.hpp"

#include <SDL.h>

namespace qf::held_device {

void show_keyboard(bool shown) {
    if (SDL_HasScreenKeyboardSupport()) shown ? SDL_StartTextInput() : SDL_StopTextInput();
}

void rumble(float, float, double) {}  // nobody holds a desktop

}
