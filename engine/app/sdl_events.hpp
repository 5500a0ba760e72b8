#pragma once

#include "engine/app/display.hpp"
#include "engine/input/clipboard.hpp"
#include "engine/input/event.hpp"

#include <SDL.h>

#include <map>
#include <optional>

// Only for window.cpp: nothing else of the game sees SDL.
namespace qf {

// Puts what SDL reports into our own words, and keeps the gamepads open.
class SdlEvents {
public:
    ~SdlEvents();
    std::optional<InputEvent> translate(const SDL_Event& event, const Stretch& stretch,
                                        float pixels_to_point);
    bool rumble(float weak, float strong, double seconds);  // false: nobody feels it

private:
    InputEvent change_gamepads(const SDL_Event& event);
    std::map<SDL_JoystickID, SDL_GameController*> gamepads_;
    SDL_JoystickID last_used_ = -1;
};

clipboard::System system_clipboard();

// What the player's layout has at a physical place; "" for what is no sign, or none that our font knows.
std::string text_in_layout(Key place);

}
