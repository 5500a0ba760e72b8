/*
 * Full screen switching, with the window type only declared to avoid including SDL.
 */
#pragma once

struct SDL_Window;

namespace qf::full_screen {

bool is_possible();
bool is_on(SDL_Window* window);
void set(SDL_Window* window, bool on);

}
