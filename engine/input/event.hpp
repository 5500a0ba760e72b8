#pragma once

#include "engine/base/geometry.hpp"
#include "engine/input/keys.hpp"

#include <optional>
#include <string>

namespace qf {

// What a player has in hand.
enum class InputDevice : std::uint8_t { keyboard, pad, touch };

// One thing that a player did, or that the program did in a player's name. Events pass three times: first the
// overlays, then the controls, then the game; whoever takes one marks it `taken`, and it goes no further.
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
    // Of keys, buttons, touches, actions; connected; focus gained; put aside by the system.
    bool pressed = false;
    bool repeat = false;  // a held key that repeats itself
    bool taken = false;
    int device = 0;  // `emulated` for a mouse that is really a finger
    Key key = Key::none;
    MouseButton button = MouseButton::none;
    PadButton pad_button = PadButton::a;
    PadAxis axis = PadAxis::left_x;
    // Of an axis -1 to 1, a wheel's notches, a magnification's factor, an action's strength.
    float amount = 0;
    int finger = 0;
    Vec2 place{0, 0};  // on the canvas, in its logical pixels
    Vec2 moved{0, 0};
    std::string text;  // what was typed, or the action's name
    bool ctrl = false, shift = false, alt = false;

    // What a touch button wants its action to mean.
    bool touch_cast = false, touch_select_only = false, canceled_touch = false;

    static constexpr int emulated = -1;

    // Which device this shows in use. A pointer that rests, a stick that trembles and a key that repeats
    // itself show none.
    std::optional<InputDevice> device_in_use() const;
};

}
