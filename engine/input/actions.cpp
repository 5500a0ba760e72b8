/*
 * Turns input events into named actions with a strength. An action holds one strength for each
 * binding, at the same index, and another for presses by the program; the largest one counts.
 * Events arrive through take, and changes of strength go through change, which notes when an
 * action goes from idle to pressed. That note lasts until end_step, which therefore has to run
 * after the step's code has asked for it.
 */
#include "engine/input/actions.hpp"

#include <algorithm>
#include <utility>

namespace qf {

bool Binding::matches(const InputEvent& event) const {
    using Kind = InputEvent::Kind;
    // Codes are only comparable within one kind, as a key and a mouse button may share a number.
    if (event.kind != kind) return false;
    switch (kind) {
        case Kind::key: return int(event.key) == code;
        case Kind::mouse_button: return int(event.button) == code;
        case Kind::pad_button: return int(event.pad_button) == code;
        // Only the axis is compared here. Its direction is left to the callers, which look at
        // `way`.
        default: return int(event.axis) == code;
    }
}

float Actions::Action::strength() const {
    float strongest = pressed_by_program;
    for (float strength : strengths) strongest = std::max(strongest, strength);
    return strongest;
}

void Actions::use(InputDevice device) {
    // The new device is stored before the signal goes out, so listeners already see it.
    if (std::exchange(device_, device) != device) device_changed.emit();
}

void Actions::add(std::string_view name, std::span<const Binding> bindings) {
    Action& action = actions_[std::string(name)];
    for (const Binding& binding : bindings)
        if (std::find(action.bindings.begin(), action.bindings.end(), binding) == action.bindings.end()) {
            // Both vectors grow together to keep their indices equal. A binding that is already
            // there is skipped and keeps its strength.
            action.bindings.push_back(binding);
            action.strengths.push_back(0);
        }
}

void Actions::bind(std::string_view name, Binding binding) { add(name, std::span(&binding, 1)); }

void Actions::unbind(std::string_view name, Binding binding) {
    auto found = actions_.find(name);
    if (found == actions_.end()) return;
    Action& action = found->second;
    auto bound = std::find(action.bindings.begin(), action.bindings.end(), binding);
    if (bound == action.bindings.end()) return;
    // Lets go of the whole action. Other bindings that are still held count again only with their
    // next event that isn't a repeat.
    release(name);
    // The index comes from `bound`, which is no longer valid once the binding is erased, so the
    // strength goes first.
    action.strengths.erase(action.strengths.begin() + (bound - action.bindings.begin()));
    action.bindings.erase(bound);
}

// The span points into the action's own vector, so adding or removing bindings can invalidate it.
std::span<const Binding> Actions::bindings(std::string_view name) const {
    auto found = actions_.find(name);
    return found != actions_.end() ? std::span<const Binding>(found->second.bindings)
                                   : std::span<const Binding>();
}

std::vector<std::string_view> Actions::names() const {
    std::vector<std::string_view> names;
    for (const auto& [name, action] : actions_) names.push_back(name);
    return names;
}

bool Actions::matches(const InputEvent& event, std::string_view name) const {
    if (event.kind == InputEvent::Kind::action) return event.text == name;
    auto all = bindings(name);
    return std::any_of(all.begin(), all.end(), [&](const Binding& binding) {
        // With way 0, `pressed` isn't looked at, so the release of a key matches as well.
        return binding.matches(event) && (binding.way == 0 || event.amount * binding.way > stick_threshold);
    });
}

void Actions::change(Action& action, float& strength, float to) {
    // Compares the whole action, not one binding: a second key pressed while the first is held is
    // no new press.
    bool before = action.strength() > 0;
    strength = to;
    bool after = action.strength() > 0;
    action.just_pressed |= after && !before;
}

void Actions::take(const InputEvent& event) {
    // Without this, a key still held after release_all would press its action again.
    if (event.repeat) return;
    if (event.kind == InputEvent::Kind::action) {
        if (event.pressed)
            press(event.text, event.amount > 0 ? event.amount : 1);
        else
            release(event.text);
        return;
    }
    // One input may be bound to several actions, so the search goes through them all.
    for (auto& [name, action] : actions_)
        for (std::size_t i = 0; i < action.bindings.size(); ++i) {
            const Binding& binding = action.bindings[i];
            if (!binding.matches(event)) continue;
            // Positive if the stick is pushed the way of this binding. An amount of -0.75 gives
            // 0.75 for way -1 but -0.75 for way 1, which sets the opposite direction to 0.
            float pushed = event.amount * binding.way;
            if (binding.way != 0)
                change(action, action.strengths[i], pushed > stick_threshold ? pushed : 0);
            else
                change(action, action.strengths[i], event.pressed ? 1 : 0);
        }
}

// Lasts until release is called. Unknown names are ignored and don't create an action.
void Actions::press(std::string_view name, float strength) {
    if (auto found = actions_.find(name); found != actions_.end())
        change(found->second, found->second.pressed_by_program, strength);
}

void Actions::release(std::string_view name) {
    auto found = actions_.find(name);
    if (found == actions_.end()) return;
    Action& action = found->second;
    // just_pressed stays set, so a press that begins and ends within one step is still noticed.
    for (float& strength : action.strengths) change(action, strength, 0);
    change(action, action.pressed_by_program, 0);
}

void Actions::release_all() {
    for (auto& [name, action] : actions_) release(name);
}

float Actions::strength(std::string_view name) const {
    auto found = actions_.find(name);
    return found != actions_.end() ? found->second.strength() : 0;
}

bool Actions::just_pressed(std::string_view name) const {
    auto found = actions_.find(name);
    return found != actions_.end() && found->second.just_pressed;
}

void Actions::end_step() {
    ++step_;
    for (auto& [name, action] : actions_) action.just_pressed = false;
}

}
