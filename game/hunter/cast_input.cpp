#include "game/hunter/cast_input.hpp"

#include "engine/text/lang.hpp"
#include "game/skills/hunter_skills.hpp"

#include <algorithm>
#include <array>

namespace qf {

namespace {

using Kind = InputEvent::Kind;

constexpr float dead_zone = 0.2f;  // of a stick
constexpr std::array pad_slots{
    PadButton::left_shoulder, PadButton::right_shoulder, PadButton::x,    PadButton::y, PadButton::up,
    PadButton::down,          PadButton::left,           PadButton::right};
constexpr std::array<std::string_view, 8> slot_actions{"slot1", "slot2", "slot3",  "slot4",
                                                       "slot5", "slot6", "skill2", "bestial"};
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
    if (selected_->buffered_hold)
        cancel();
    else
        selected_->hold.reset();
    return true;
}

bool CastInput::releases(const InputEvent& event) const {
    if (!is_held() || event.pressed) return false;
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

void CastInput::observe(const InputEvent& event) {
    const bool emulated = event.device == InputEvent::emulated;
    const bool moving =
        std::ranges::any_of(moves, [&](std::string_view move) { return actions_.means(event, move); });
    switch (event.kind) {
        case Kind::pad_button:
            if (!event.pressed) break;
            use_pad(event.device);
            device_ = Device::pad;
            break;
        case Kind::pad_axis: {
            if (!is_stick(event.axis)) break;
            if (std::abs(event.amount) > dead_zone) {
                use_pad(event.device);
                if (!is_left(event.axis) || !is_held())
                    device_ = Device::pad;  // walking doesn't take the aim over
            }
            if (event.device != pad_) break;
            Vec2& stick = is_left(event.axis) ? left_stick_ : right_stick_;
            (event.axis == PadAxis::left_x || event.axis == PadAxis::right_x ? stick.x : stick.y) =
                event.amount;
            if (glm::length(right_stick_) > dead_zone) pad_direction_ = direction_of(right_stick_);
            break;
        }
        case Kind::touch:
        case Kind::drag: device_ = Device::touch; break;
        case Kind::action:
            if (event.pressed && emulated) device_ = Device::touch;
            break;
        case Kind::key:
            if (event.pressed && !event.repeat && !(is_held() && moving)) device_ = Device::keyboard;
            break;
        case Kind::mouse_move:
            if (!emulated && event.moved != Vec2(0)) device_ = Device::keyboard;
            break;
        case Kind::mouse_button:
            if (!emulated && event.pressed) device_ = Device::keyboard;
            break;
        default: break;
    }
}

void CastInput::use_pad(int pad) {
    if (pad == pad_) return;
    pad_ = pad;
    left_stick_ = right_stick_ = {0, 0};
    pad_direction_ = {1, 0};
}

Vec2 CastInput::movement() const {
    return direction_of(left_stick_) *
           glm::clamp((glm::length(left_stick_) - dead_zone) / (1 - dead_zone), 0.0f, 1.0f);
}

// A stick at rest aims as far as the cast reaches.
Vec2 CastInput::aim_point(Vec2 origin, float reach, Vec2 pointer) const {
    if (device_ != Device::pad) return pointer;
    const float pushed = glm::length(right_stick_),
                strength = pushed > dead_zone ? std::min(pushed, 1.0f) : 1;
    return origin + pad_direction_ * (reach > 0 ? reach * strength : blind_reach);
}

std::string CastInput::hint_text(std::string_view attack_binding) const {
    static constexpr std::array<std::string_view, 3> release{"cast_release", "cast_release_pad",
                                                             "cast_release_touch"};
    if (is_held()) return std::string(lang::t(release[static_cast<std::size_t>(device_)]));
    if (device_ == Device::keyboard) return lang::t("cast_confirm_mouse", attack_binding);
    return std::string(lang::t(device_ == Device::pad ? "cast_confirm_pad" : "cast_confirm_touch"));
}

std::string CastInput::slot_key_label(CastSlot slot, const KeyBindings& keys) const {
    static constexpr std::array<std::string_view, pad_slots.size()> pad_labels{"LB", "RB", "X", "Y",
                                                                               "↑",  "↓",  "←", "→"};
    if (device_ == Device::pad) return std::string(pad_labels.at(static_cast<std::size_t>(slot)));
    if (device_ == Device::touch) return std::to_string(slot + 1);
    if (slot < skill_slot_count) return keys.skill_key_label(slot, true);
    return KeyBindings::fixed_key_label(slot == class_slot ? KeyBindings::class_key
                                                           : KeyBindings::bestial_key);
}

void CastInput::reset() {
    cancel();
    device_ = Device::keyboard;
    pad_ = -1;
    left_stick_ = right_stick_ = {0, 0};
    pad_direction_ = {1, 0};
}

// --- what events mean ---

CastSlot CastInput::slot_pressed(const InputEvent& event) const {
    if (!event.pressed || event.repeat) return -1;
    if (event.kind == Kind::pad_button) {
        auto slot = std::ranges::find(pad_slots, event.pad_button);
        return slot == pad_slots.end() ? -1 : static_cast<CastSlot>(slot - pad_slots.begin());
    }
    auto slot = std::ranges::find_if(slot_actions,
                                     [&](std::string_view action) { return actions_.means(event, action); });
    return slot == slot_actions.end() ? -1 : static_cast<CastSlot>(slot - slot_actions.begin());
}

// Space casts a slot, whatever else it accepts.
bool CastInput::confirms(const InputEvent& event) const {
    if (!event.pressed) return false;
    if (event.kind == Kind::touch) return !event.canceled_touch;
    if (actions_.means(event, "attack")) return true;
    return !(event.kind == Kind::key && event.key == Key::space) && actions_.means(event, "ui_accept");
}

bool CastInput::cancels(const InputEvent& event) const {
    if (!event.pressed) return false;
    if (actions_.means(event, "ui_cancel")) return true;
    if (event.kind == Kind::mouse_button) return event.button == MouseButton::right;
    return event.kind == Kind::action && event.device == InputEvent::emulated &&
           actions_.means(event, "dodge");
}

}
