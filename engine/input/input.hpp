#pragma once

#include "engine/base/signal.hpp"
#include "engine/input/actions.hpp"

#include <deque>
#include <map>
#include <optional>

namespace qf {

// Receives the player's input: a screen. Each event is passed on three times. Handling it sets `event.taken`,
// and it goes no further. Events that aren't taken trigger the actions bound to them.
class InputListener {
public:
    // Sees everything: for capturing a key, or a finger on the stick.
    virtual void overlay_input(InputEvent&) {}
    virtual void control_input(InputEvent&) {}  // buttons, fields, lists
    virtual void game_input(InputEvent&) {}
    virtual bool wants_input() const { return true; }  // if false, events are taken without being passed on

protected:
    ~InputListener() = default;
};

// Delivers input events in order, and triggers the actions bound to them.
//
// Touches also act as a mouse, so that they press ordinary buttons: in each pass, the touch comes first and,
// if it isn't taken, a left mouse button with the device `InputEvent::emulated`. Taking one of them takes
// both. Two fingers whose touches weren't taken pan and magnify.
class Input {
public:
    Actions actions;
    // Window focus, pauses and keys, for code that runs whichever screen is open.
    Signal<const InputEvent&> global_event;

    void push(InputEvent event);  // from a device
    void send(InputEvent event);  // on the player's behalf: delivered right after the current event
    void deliver(InputListener& listener);

    Vec2 pointer() const { return pointer_; }  // on the canvas: the mouse, or the finger that acts as one
    bool gamepad() const { return gamepads_ > 0; }

private:
    void show(InputEvent event, InputListener& listener);
    std::optional<InputEvent> as_mouse(const InputEvent& touch);
    void press_actions(const InputEvent& event);
    void notice(const InputEvent& event);
    void follow_gesture(const InputEvent& touch, bool taken);

    std::deque<InputEvent> waiting_;
    std::optional<std::size_t> sent_;  // during a delivery: how many events the current one has caused
    std::optional<int> mouse_finger_;
    std::map<int, Vec2> free_fingers_;  // those whose touch wasn't taken
    Vec2 pointer_{0, 0};
    int gamepads_ = 0;
};

}
