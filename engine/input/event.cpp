/*
 * Judges from the kind and content of a single event which device the player is using, if it shows
 * one at all.
 */
#include "engine/input/event.hpp"

#include <cmath>

namespace qf {

std::optional<InputDevice> InputEvent::device_in_use() const {
    constexpr float stick_rests = 0.2f;
    const bool is_trigger = axis == PadAxis::left_trigger || axis == PadAxis::right_trigger;
    auto seen = [](bool used, InputDevice device) { return used ? std::optional(device) : std::nullopt; };
    switch (kind) {
        case Kind::touch:
        case Kind::drag: return InputDevice::touch;
        // Only an action with the device `emulated` points to touch; other actions name no device.
        case Kind::action: return seen(pressed && device == emulated, InputDevice::touch);
        case Kind::pad_button: return seen(pressed, InputDevice::pad);
        case Kind::pad_axis: return seen(!is_trigger && std::abs(amount) > stick_rests, InputDevice::pad);
        case Kind::key: return seen(pressed && !repeat, InputDevice::keyboard);
        // Without the test for `emulated`, a finger acting as a mouse would be reported as the
        // keyboard.
        case Kind::mouse_button: return seen(pressed && device != emulated, InputDevice::keyboard);
        case Kind::mouse_move: return seen(moved != Vec2(0) && device != emulated, InputDevice::keyboard);
        default: return std::nullopt;
    }
}

}
