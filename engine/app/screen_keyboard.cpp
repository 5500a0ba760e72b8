/*
 * Starts or stops SDL text input, only where SDL supports on-screen keyboards.
 */
#include "engine/app/screen_keyboard.hpp"

#include <SDL.h>

namespace qf {

void show_screen_keyboard(bool shown) {
    if (SDL_HasScreenKeyboardSupport()) shown ? SDL_StartTextInput() : SDL_StopTextInput();
}

}
