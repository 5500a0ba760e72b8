/*
 * Turns input events into a selected cast slot, tells whether a later event releases, confirms or
 * cancels it, and finds the point it aims at. observe() must see each event first: it keeps the
 * aiming device, the current pad and its sticks up to date, and movement(), aim_point() and
 * hint_text() read them. A selection with a stored hold waits for the release of that same press;
 * one without waits for a separate confirmation.
 */
#include "game/hunter/cast_input.hpp"

#include "engine/text/lang.hpp"
#include "game/skills/hunter_skills.hpp"

#include <algorithm>
#include <array>

namespace qf {

namespace {

using Kind = InputEvent::Kind;

constexpr float dead_zone = 0.2f;  // of a stick
constexpr std::array<std::string_view, 4> moves{"move_left", "move_right", "move_up", "move_down"};

bool is_left(PadAxis axis) { return axis == PadAxis::left_x || axis == PadAxis::left_y; }
bool is_stick(PadAxis axis) { return axis != PadAxis::left_trigger && axis != PadAxis::right_trigger; }

}

// --- the selection ---

void CastInput::select(CastSlot slot, std::string_view skill_id, const InputEvent* hold, bool buffered_hold) {
    selected_ = Selection{slot, std::string(skill_id), hold ? std::optional(*hold) : std::nullopt,
                          hold && hold->touch_cast, buffered_hold};
}

bool CastInput::keep_touch_selection(const InputEvent& event) {
    if (!selected_ || !selected_->touch_cast || !event.touch_select_only) return false;
    // A buffered hold was never shown as aimed, so the tap drops it. Otherwise only the hold goes:
    // the slot stays selected, and lifting the finger no longer casts.
    if (selected_->buffered_hold)
        cancel();
    else
        selected_->hold.reset();
    return true;
}

bool CastInput::releases(const InputEvent& event) const {
    if (!is_held() || event.pressed) return false;
    // Only the press that began the hold can end it: the same kind of event, from the same device,
    // with the same key, button or action.
    const InputEvent& hold = *selected_->hold;
    if (event.kind != hold.kind || event.device != hold.device) return false;
    switch (event.kind) {
        case Kind::key: return event.key == hold.key;
        case Kind::mouse_button: return event.button == hold.button;
        case Kind::pad_button: return event.pad_button == hold.pad_button;
        case Kind::action: return event.text == hold.text;
        default: return false;
    }
}

// --- devices ---

bool CastInput::loses_pad(const InputEvent& event) const {
    return event.kind == Kind::pad_connected && !event.pressed && event.device == pad_;
}

// While a player holds a cast, walking with another device doesn't change the device that aims.
void CastInput::observe(const InputEvent& event) {
    const std::optional<InputDevice> used = event.device_in_use();
    // This comes before the stick is stored, so that a newly used pad starts with centred sticks
    // and its first movement isn't wiped.
    if (used == InputDevice::pad) use_pad(event.device);
    if (used && !(is_held() && walks(event))) device_ = *used;
    if (event.kind != Kind::pad_axis || !is_stick(event.axis) || event.device != pad_) return;
    Vec2& stick = is_left(event.axis) ? left_stick_ : right_stick_;
    (event.axis == PadAxis::left_x || event.axis == PadAxis::right_x ? stick.x : stick.y) = event.amount;
    if (glm::length(right_stick_) > dead_zone) pad_direction_ = direction_of(right_stick_);
}

bool CastInput::walks(const InputEvent& event) const {
    if (event.kind == Kind::pad_axis) return is_left(event.axis);
    return event.kind == Kind::key &&
           std::ranges::any_of(moves, [&](std::string_view move) { return actions_.matches(event, move); });
}

void CastInput::use_pad(int pad) {
    if (pad == pad_) return;
    pad_ = pad;
    left_stick_ = right_stick_ = {0, 0};
    pad_direction_ = {1, 0};
}

Vec2 CastInput::movement() const {
    // Grows from 0 at the edge of the dead zone to 1 at full push: a stick pushed to 0.6 gives
    // (0.6 - 0.2) / 0.8 = 0.5.
    return direction_of(left_stick_) *
           glm::clamp((glm::length(left_stick_) - dead_zone) / (1 - dead_zone), 0.0f, 1.0f);
}

// A centred stick aims as far as the cast reaches.
Vec2 CastInput::aim_point(Vec2 origin, float reach, Vec2 pointer) const {
    if (device_ != InputDevice::pad) return pointer;
    const float pushed = glm::length(right_stick_),
                strength = pushed > dead_zone ? std::min(pushed, 1.0f) : 1;
    // With a reach of 200, a stick pushed halfway aims 100 pixels away. A cast with no reach
    // ignores the push and takes blind_reach.
    return origin + pad_direction_ * (reach > 0 ? reach * strength : blind_reach);
}

std::string CastInput::hint_text(std::string_view attack_binding) const {
    // Indexed by device_, so the order must follow the values of InputDevice.
    static constexpr std::array<std::string_view, 3> release{"cast_release", "cast_release_pad",
                                                             "cast_release_touch"};
    if (is_held()) return std::string(lang::t(release[static_cast<std::size_t>(device_)]));
    if (device_ == InputDevice::keyboard) return lang::t("cast_confirm_mouse", attack_binding);
    return std::string(lang::t(device_ == InputDevice::pad ? "cast_confirm_pad" : "cast_confirm_touch"));
}

void CastInput::reset() {
    cancel();
    device_ = InputDevice::keyboard;
    pad_ = -1;
    left_stick_ = right_stick_ = {0, 0};
    pad_direction_ = {1, 0};
}

// --- interpreting events ---

CastSlot CastInput::slot_pressed(const InputEvent& event) const {
    if (!event.pressed || event.repeat) return -1;
    const auto& slots = KeyBindings::cast_actions;
    const auto slot =
        std::ranges::find_if(slots, [&](std::string_view action) { return actions_.matches(event, action); });
    return slot == slots.end() ? -1 : static_cast<CastSlot>(slot - slots.begin());
}

// The space bar casts a slot, so it doesn't confirm, although it is bound to "ui_accept".
bool CastInput::confirms(const InputEvent& event) const {
    if (!event.pressed) return false;
    if (event.kind == Kind::touch) return !event.canceled_touch;
    // This is tested before the space bar is ruled out, so a space bar bound to "attack" does
    // confirm.
    if (actions_.matches(event, "attack")) return true;
    return !(event.kind == Kind::key && event.key == Key::space) && actions_.matches(event, "ui_accept");
}

bool CastInput::cancels(const InputEvent& event) const {
    if (!event.pressed) return false;
    if (actions_.matches(event, "ui_cancel")) return true;
    if (event.kind == Kind::mouse_button) return event.button == MouseButton::right;
    // A dodge cancels only as an emulated action; a key or pad button bound to it doesn't by
    // itself.
    return event.kind == Kind::action && event.device == InputEvent::emulated &&
           actions_.matches(event, "dodge");
}

}
