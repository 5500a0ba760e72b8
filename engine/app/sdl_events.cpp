#include "engine/app/sdl_events.hpp"

#include "engine/base/utf8.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

using Kind = InputEvent::Kind;

namespace {

constexpr float axis_end = 32767;

MouseButton mouse_button(int number) {
    if (number == SDL_BUTTON_LEFT) return MouseButton::left;
    if (number == SDL_BUTTON_MIDDLE) return MouseButton::middle;
    if (number == SDL_BUTTON_RIGHT) return MouseButton::right;
    return MouseButton::none;
}

InputEvent key_event(const SDL_KeyboardEvent& key) {
    InputEvent event{.kind = Kind::key, .pressed = key.state == SDL_PRESSED, .repeat = key.repeat != 0};
    event.key = static_cast<Key>(key.keysym.scancode);     // both use the USB key codes
    event.ctrl = key.keysym.mod & (KMOD_CTRL | KMOD_GUI);  // the Command key of a Mac's browser
    event.shift = key.keysym.mod & KMOD_SHIFT;
    event.alt = key.keysym.mod & KMOD_ALT;
    return event;
}

InputEvent wheel_event(const SDL_MouseWheelEvent& wheel, Vec2 place) {
    float way = wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f;
    return {.kind = Kind::wheel,
            .amount = wheel.preciseY * way,
            .place = place,
            .moved = Vec2(wheel.preciseX, wheel.preciseY) * way};
}

}

SdlEvents::~SdlEvents() {
    for (auto [id, gamepad] : gamepads_) SDL_GameControllerClose(gamepad);
}

std::optional<InputEvent> SdlEvents::translate(const SDL_Event& event, const Stretch& stretch,
                                               float pixels_to_point) {
    auto canvas_point = [&](float x, float y) { return stretch.to_canvas(Vec2(x, y) * pixels_to_point); };
    auto canvas_way = [&](float x, float y) { return Vec2(x, y) * pixels_to_point / stretch.factor(); };
    Vec2 window = Vec2(stretch.window) / pixels_to_point;

    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP: return key_event(event.key);
        case SDL_TEXTINPUT: return InputEvent{.kind = Kind::text, .text = event.text.text};
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return InputEvent{.kind = Kind::mouse_button,
                              .pressed = event.button.state == SDL_PRESSED,
                              .button = mouse_button(event.button.button),
                              .place = canvas_point(event.button.x, event.button.y)};
        case SDL_MOUSEMOTION:
            return InputEvent{.kind = Kind::mouse_move,
                              .place = canvas_point(event.motion.x, event.motion.y),
                              .moved = canvas_way(event.motion.xrel, event.motion.yrel)};
        case SDL_MOUSEWHEEL:
            return wheel_event(event.wheel, canvas_point(event.wheel.mouseX, event.wheel.mouseY));
        case SDL_CONTROLLERDEVICEADDED:
        case SDL_CONTROLLERDEVICEREMOVED: return change_gamepads(event);
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            if (event.cbutton.button > SDL_CONTROLLER_BUTTON_DPAD_RIGHT) return std::nullopt;  // paddles
            last_used_ = event.cbutton.which;
            return InputEvent{.kind = Kind::pad_button,
                              .pressed = event.cbutton.state == SDL_PRESSED,
                              .device = event.cbutton.which,
                              .pad_button = static_cast<PadButton>(event.cbutton.button)};
        case SDL_CONTROLLERAXISMOTION:
            return InputEvent{.kind = Kind::pad_axis,
                              .device = event.caxis.which,
                              .axis = static_cast<PadAxis>(event.caxis.axis),
                              .amount = std::max(-1.0f, event.caxis.value / axis_end)};
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION: {
            const SDL_TouchFingerEvent& finger = event.tfinger;
            bool moves = event.type == SDL_FINGERMOTION;
            return InputEvent{.kind = moves ? Kind::drag : Kind::touch,
                              .pressed = event.type == SDL_FINGERDOWN,
                              .finger = static_cast<int>(finger.fingerId),
                              .place = canvas_point(finger.x * window.x, finger.y * window.y),
                              .moved = canvas_way(finger.dx * window.x, finger.dy * window.y)};
        }
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED ||
                event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                return InputEvent{.kind = Kind::window_focus,
                                  .pressed = event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED};
            return std::nullopt;
        case SDL_APP_WILLENTERBACKGROUND: return InputEvent{.kind = Kind::pause, .pressed = true};
        case SDL_APP_DIDENTERFOREGROUND: return InputEvent{.kind = Kind::pause, .pressed = false};
        default: return std::nullopt;
    }
}

InputEvent SdlEvents::change_gamepads(const SDL_Event& event) {
    bool added = event.type == SDL_CONTROLLERDEVICEADDED;
    SDL_JoystickID id = event.cdevice.which;  // for a new gamepad, its index in SDL's list
    if (added) {
        SDL_GameController* gamepad = SDL_GameControllerOpen(id);
        id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(gamepad));
        if (gamepad) gamepads_[id] = gamepad;
        last_used_ = id;
    } else if (auto gone = gamepads_.find(id); gone != gamepads_.end()) {
        SDL_GameControllerClose(gone->second);
        gamepads_.erase(gone);
    }
    return {.kind = Kind::pad_connected, .pressed = added, .device = id};
}

bool SdlEvents::rumble(float weak, float strong, double seconds) {
    auto gamepad = gamepads_.find(last_used_);
    if (gamepad == gamepads_.end()) return false;
    auto strength = [](float share) { return static_cast<Uint16>(std::clamp(share, 0.0f, 1.0f) * 65535); };
    return SDL_GameControllerRumble(gamepad->second, strength(strong), strength(weak),
                                    static_cast<Uint32>(std::max(0.0, seconds) * 1000)) == 0;
}

// Digit keys are always named by their digits, though some layouts type those only with Shift.
std::string text_in_layout(Key place) {
    if (place >= Key::digit_1 && place <= Key::digit_0) return "";
    SDL_Keycode code = SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(place));
    const bool our_font_has_it = (code > 0x20 && code < 0x7f) || (code > 0xa0 && code <= 0xff);
    if (!our_font_has_it) return "";
    const bool is_small = (code >= 'a' && code <= 'z') || (code >= 0xe0 && code != 0xf7 && code != 0xff);
    std::string sign;
    utf8::append(sign, static_cast<char32_t>(is_small ? code - 0x20 : code));
    return sign;
}

}
