#pragma once

#include "engine/base/signal.hpp"
#include "engine/input/actions.hpp"

#include <deque>
#include <map>
#include <optional>

namespace qf {

// Whoever is shown what the player does: a screen. Each event passes three times; whoever uses it sets
// `event.taken`, and it goes no further. What nobody took presses the actions that it is bound to.
class InputListener {
public:
    virtual void overlay_input(InputEvent&) {}  // sees everything: capturing a key, a finger on the stick
    virtual void control_input(InputEvent&) {}  // buttons, fields, lists
    virtual void game_input(InputEvent&) {}

protected:
    ~InputListener() = default;
};

// What the player does, in its order, with the actions that it presses.
//
// A finger is also a mouse, so that it presses ordinary buttons: in each pass the touch comes first, and if
// nobody takes it, a left mouse button of the device `InputEvent::emulated`. Whoever takes one of them has
// taken both. Two fingers that nobody took pan and magnify.
class Input {
public:
    Actions actions;
    // The window's focus, pauses and keys, for what runs under every screen.
    Signal<const InputEvent&> global_event;

    void push(InputEvent event);  // from a device
    void send(InputEvent event);  // in the player's name: comes right after the event that is being shown
    void deliver(InputListener& listener);

    Vec2 pointer() const { return pointer_; }  // on the canvas: the mouse, or the finger that stands for it
    bool gamepad() const { return gamepads_ > 0; }

private:
    void show(InputEvent event, InputListener& listener);
    std::optional<InputEvent> as_mouse(const InputEvent& touch);
    void press_actions(const InputEvent& event);
    void notice(const InputEvent& event);
    void follow_gesture(const InputEvent& touch, bool taken);

    std::deque<InputEvent> waiting_;
    std::optional<std::size_t> sent_;  // during a delivery: how many events the one being shown has caused
    std::optional<int> mouse_finger_;
    std::map<int, Vec2> free_fingers_;  // those that nobody took
    Vec2 pointer_{0, 0};
    int gamepads_ = 0;
};

}
