#pragma once

#include "engine/base/geometry.hpp"
#include "engine/input/keys.hpp"

#include <optional>
#include <string>

namespace qf {

// The kind of device that the player uses.
enum class InputDevice : std::uint8_t { keyboard, pad, touch };

// A single input of the player, or one that the program sends on the player's behalf. Each event is passed on
// three times: to overlays, controls, and the game. Handling it sets `taken`, and it goes no further.
struct InputEvent {
    enum class Kind : std::uint8_t {
        key,
        text,
        mouse_button,
        mouse_move,
        wheel,
        pad_button,
        pad_axis,
        pad_connected,
        touch,
        drag,
        pan,
        magnify,
        action,
        window_focus,
        pause
    };
    Kind kind = Kind::key;
    // For keys, buttons, touches and actions; also true if a gamepad was connected, the window got the focus,
    // or the system suspended the game.
    bool pressed = false;
    bool repeat = false;  // from a key that is held down
    bool taken = false;
    int device = 0;  // a gamepad's number, or `emulated` if a touch caused this
    Key key = Key::none;
    MouseButton button = MouseButton::none;
    PadButton pad_button = PadButton::a;
    PadAxis axis = PadAxis::left_x;
    // An axis's position (-1 to 1), a wheel's notches, a magnification's factor, or an action's strength.
    float amount = 0;
    int finger = 0;
    Vec2 place{0, 0};  // on the canvas, in logical pixels
    Vec2 moved{0, 0};
    std::string text;  // the typed text, or the action's name
    bool ctrl = false, shift = false, alt = false;

    // How a touch button wants its action to be interpreted.
    bool touch_cast = false, touch_select_only = false, canceled_touch = false;

    static constexpr int emulated = -1;

    // Which device the player is using, judging by this event. Resting pointers, small stick movements,
    // triggers and repeated keys don't count.
    std::optional<InputDevice> device_in_use() const;
};

}
