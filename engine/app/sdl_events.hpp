#pragma once

#include "engine/app/display.hpp"
#include "engine/input/event.hpp"

#include <SDL.h>

#include <map>
#include <optional>

// Only engine/app depends on SDL.
namespace qf {

// Translates SDL's events into our own, and keeps the gamepads open.
class SdlEvents {
public:
    ~SdlEvents();
    std::optional<InputEvent> translate(const SDL_Event& event, const Stretch& stretch,
                                        float pixels_to_point);
    bool rumble(float weak, float strong, double seconds);  // false if the last used gamepad can't

private:
    InputEvent change_gamepads(const SDL_Event& event);
    std::map<SDL_JoystickID, SDL_GameController*> gamepads_;
    SDL_JoystickID last_used_ = -1;
};

// What a physical key types in the player's layout; "" if it types no visible character, or one that our font
// lacks.
std::string text_in_layout(Key place);

}
