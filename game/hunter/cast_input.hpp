#pragma once

#include "game/settings/key_bindings.hpp"
#include "game/stage/intent.hpp"

#include <optional>
#include <string>

namespace qf {

// Remembers which cast slot the player has selected until it is cast or cancelled, and which device the
// player aims with. It doesn't decide whether a slot can be cast: the hunter does.
class CastInput {
public:
    static constexpr float blind_reach = 128;  // pixels, for casts without a range of their own

    explicit CastInput(const Actions& actions) : actions_(actions) {}

    // --- the selection; with a `hold`, releasing that press casts ---
    void select(CastSlot slot, std::string_view skill_id, const InputEvent* hold = nullptr,
                bool buffered_hold = false);
    void cancel() { selected_.reset(); }
    CastSlot pending_slot() const { return selected_ ? selected_->slot : -1; }
    std::string_view pending_skill() const { return selected_ ? std::string_view(selected_->skill_id) : ""; }
    bool is_held() const { return selected_ && selected_->hold; }
    bool buffered_hold() const {  // pressed too early: never shown as aimed
        return selected_ && selected_->buffered_hold;
    }
    bool aims() const { return selected_ && !selected_->buffered_hold; }
    bool matches_cast_mode(bool quickcast) const {
        return selected_ && (selected_->touch_cast || is_held() == quickcast);
    }
    bool keep_touch_selection(const InputEvent& event);  // a tap that only selects
    bool releases(const InputEvent& event) const;

    // --- devices ---
    void observe(const InputEvent& event);          // call it first, with every event
    bool loses_pad(const InputEvent& event) const;  // the player's gamepad was disconnected
    InputDevice device() const { return device_; }  // the one that aims
    Vec2 movement() const;                          // of the left stick
    Vec2 aim_point(Vec2 origin, float reach, Vec2 pointer) const;
    std::string hint_text(std::string_view attack_binding) const;  // "release to cast"...
    void reset();                                                  // after the window has lost focus

    // --- interpreting events ---
    CastSlot slot_pressed(const InputEvent& event) const;  // -1: no slot
    bool confirms(const InputEvent& event) const;
    bool cancels(const InputEvent& event) const;

private:
    struct Selection {
        CastSlot slot = -1;
        std::string skill_id;
        std::optional<InputEvent> hold;
        bool touch_cast = false, buffered_hold = false;
    };
    bool walks(const InputEvent& event) const;
    void use_pad(int pad);

    const Actions& actions_;
    std::optional<Selection> selected_;
    InputDevice device_ = InputDevice::keyboard;
    int pad_ = -1;
    Vec2 left_stick_{0, 0}, right_stick_{0, 0}, pad_direction_{1, 0};
};

}
