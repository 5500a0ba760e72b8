/*
 * Switches an SDL window between full screen and windowed.
 */
#include "engine/app/full_screen.hpp"

#include <SDL.h>

namespace qf::full_screen {

bool is_possible() { return true; }

// SDL's desktop full screen flag includes this bit, so both kinds count.
bool is_on(SDL_Window* window) { return (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) != 0; }

void set(SDL_Window* window, bool on) {
    SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

}
