/*
 * Queues input events and hands them out one at a time. Each event first updates the device and
 * pointer, then goes through the listener's three passes, together with a mouse copy if it is the
 * leading finger's. What remains untaken triggers actions and feeds the two-finger gesture, whose
 * pan and magnify events go back into the queue through send().
 */
#include "engine/input/input.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace qf {

using Kind = InputEvent::Kind;

void Input::push(InputEvent event) { waiting_.push_back(std::move(event)); }

// Inserts behind what the current event has already sent: with X waiting, sending P and then M
// leaves P, M, X. Outside a delivery, the event just joins the end.
void Input::send(InputEvent event) {
    if (!sent_) return push(std::move(event));
    waiting_.insert(waiting_.begin() + static_cast<std::ptrdiff_t>(*sent_), std::move(event));
    ++*sent_;
}

void Input::deliver(InputListener& listener) {
    while (!waiting_.empty()) {
        InputEvent event = std::move(waiting_.front());
        waiting_.pop_front();
        sent_ = 0;
        show(std::move(event), listener);
    }
    sent_.reset();
}

void Input::show(InputEvent event, InputListener& listener) {
    // Comes before the passes, so that listeners already see the new device and pointer, and
    // `global_event` fires even for events that are taken later.
    notice(event);
    std::optional<InputEvent> mouse = as_mouse(event);
    for (auto pass :
         {&InputListener::overlay_input, &InputListener::control_input, &InputListener::game_input}) {
        // Asked before each pass, because handling the previous one may have changed the answer.
        event.taken |= !listener.wants_input();
        if (event.taken) break;
        (listener.*pass)(event);
        if (event.taken) break;
        if (!mouse) continue;
        pointer_ = mouse->place;
        (listener.*pass)(*mouse);
        if (mouse->taken) break;
    }
    press_actions(event);
    if (mouse) {
        bool owned = event.taken;  // this finger doesn't act as a mouse until it is lifted
        // With no mouse finger set, later drags of this finger yield no mouse event, and the next
        // finger to land can take the role.
        if (owned && event.pressed) mouse_finger_.reset();
        mouse->taken |= owned;
        press_actions(*mouse);
    }
    follow_gesture(event, event.taken || (mouse && mouse->taken));
}

std::optional<InputEvent> Input::as_mouse(const InputEvent& touch) {
    if (touch.kind != Kind::touch && touch.kind != Kind::drag) return std::nullopt;
    bool lands = touch.kind == Kind::touch && touch.pressed;
    if (lands && !mouse_finger_) mouse_finger_ = touch.finger;
    if (mouse_finger_ != touch.finger) return std::nullopt;
    // The role ends here, but the copy below is still returned, so that the button gets its
    // release.
    if (touch.kind == Kind::touch && !touch.pressed) mouse_finger_.reset();

    InputEvent mouse = touch;
    mouse.kind = touch.kind == Kind::drag ? Kind::mouse_move : Kind::mouse_button;
    mouse.button = touch.kind == Kind::drag ? MouseButton::none : MouseButton::left;
    mouse.device = InputEvent::emulated;
    return mouse;
}

// A press that was taken triggers no action; a release always ends one.
void Input::press_actions(const InputEvent& event) {
    // An axis is judged by its position: a taken -0.7 is held back as a press, while a taken 0.3
    // passes as a release.
    bool pushed = std::abs(event.amount) > Actions::stick_threshold;
    bool presses = event.kind == Kind::pad_axis ? pushed : event.pressed;
    if (!event.taken || !presses) actions.take(event);
}

void Input::notice(const InputEvent& event) {
    if (const auto device = event.device_in_use()) actions.use(*device);
    if (event.kind == Kind::mouse_button || event.kind == Kind::mouse_move) pointer_ = event.place;
    if (event.kind == Kind::pad_connected) gamepads_ = std::max(0, gamepads_ + (event.pressed ? 1 : -1));
    if (event.kind == Kind::window_focus || event.kind == Kind::pause || event.kind == Kind::key)
        global_event.emit(event);
}

void Input::follow_gesture(const InputEvent& touch, bool taken) {
    if (touch.kind == Kind::touch) {
        if (touch.pressed && !taken)
            free_fingers_[touch.finger] = touch.place;
        else
            free_fingers_.erase(touch.finger);
        return;
    }
    auto finger = free_fingers_.find(touch.finger);
    if (touch.kind != Kind::drag || finger == free_fingers_.end()) return;
    // Updated even when no gesture results, so that one starting later measures from the current
    // places.
    Vec2 before = std::exchange(finger->second, touch.place);
    if (free_fingers_.size() != 2) return;

    Vec2 other = (finger == free_fingers_.begin() ? std::next(finger) : free_fingers_.begin())->second;
    Vec2 middle = (touch.place + other) * 0.5f;
    float apart = glm::distance(before, other);
    // With the other finger at (0, 0), a drag from (100, 0) to (120, 0) moves the middle by (10,
    // 0) and magnifies by 1.2. Fingers at the same place would divide by zero, so they only pan.
    send({.kind = Kind::pan, .place = middle, .moved = (touch.place - before) * 0.5f});
    if (apart > 0)
        send({.kind = Kind::magnify, .amount = glm::distance(touch.place, other) / apart, .place = middle});
}

}
