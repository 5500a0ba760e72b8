#pragma once

#include "engine/base/signal.hpp"
#include "engine/input/event.hpp"

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace qf {

// What triggers an action: a physical key, a mouse button, a gamepad button, or a direction of an axis.
struct Binding {
    InputEvent::Kind kind = InputEvent::Kind::key;
    int code = 0;
    float way = 0;  // direction of an axis: -1 or 1

    Binding(Key key) : code(int(key)) {}
    Binding(MouseButton button) : kind(InputEvent::Kind::mouse_button), code(int(button)) {}
    Binding(PadButton button) : kind(InputEvent::Kind::pad_button), code(int(button)) {}
    Binding(PadAxis axis, float way) : kind(InputEvent::Kind::pad_axis), code(int(axis)), way(way) {}
    bool operator==(const Binding&) const = default;

    bool matches(const InputEvent& event) const;
};

// The game's named actions, their bindings, and which are held. Each binding is tracked separately, so that
// releasing the mouse button doesn't end an action that a key still holds.
class Actions {
public:
    static constexpr float stick_threshold = 0.5f;  // how far an axis must be pushed to count as pressed

    InputDevice device() const { return device_; }  // the one that the player used last
    void use(InputDevice device);
    Signal<> device_changed;

    void add(std::string_view action, std::span<const Binding> bindings = {});
    void bind(std::string_view action, Binding binding);
    void unbind(std::string_view action, Binding binding);  // releases the action first
    bool has(std::string_view action) const { return actions_.find(action) != actions_.end(); }
    std::span<const Binding> bindings(std::string_view action) const;
    std::vector<std::string_view> names() const;
    bool matches(const InputEvent& event, std::string_view action) const;

    void take(const InputEvent& event);  // handles an event that reached the game
    void press(std::string_view action, float strength = 1);
    void release(std::string_view action);
    void release_all();

    bool held(std::string_view action) const { return strength(action) > 0; }
    float strength(std::string_view action) const;
    // True if pressed since the end of the last fixed step, even if released again.
    bool just_pressed(std::string_view action) const;
    void end_step();
    std::uint64_t step() const { return step_; }  // number of fixed steps since the start

private:
    struct Action {
        std::vector<Binding> bindings;
        std::vector<float> strengths;  // one per binding
        float pressed_by_program = 0;
        bool just_pressed = false;
        float strength() const;
    };
    void change(Action& action, float& strength, float to);
    std::map<std::string, Action, std::less<>> actions_;
    std::uint64_t step_ = 0;
    InputDevice device_ = InputDevice::keyboard;
};

}
