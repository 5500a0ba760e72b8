#pragma once

#include "game/settings/key_bindings.hpp"
#include "game/stage/intent.hpp"

#include <optional>
#include <string>

namespace qf {

// Which cast slot a player has chosen, between the press that chose it and what ends
// that: letting go, a click, a change of mind. It also knows which device the player aims with.
// It decides nothing: whether a slot can be cast is the hunter's business.
class CastInput {
public:
    static constexpr float blind_reach = 128;  // pixels, where a cast has no range of its own

    explicit CastInput(const Actions& actions) : actions_(actions) {}

    // --- the selection; with a `hold`, letting go of that press casts ---
    void select(CastSlot slot, std::string_view skill_id, const InputEvent* hold = nullptr,
                bool buffered_hold = false);
    void cancel() { selected_.reset(); }
    CastSlot pending_slot() const { return selected_ ? selected_->slot : -1; }
    std::string_view pending_skill() const { return selected_ ? std::string_view(selected_->skill_id) : ""; }
    bool is_held() const { return selected_ && selected_->hold; }
    bool buffered_hold() const {  // made too early: never shown as aimed
        return selected_ && selected_->buffered_hold;
    }
    bool aims() const { return selected_ && !selected_->buffered_hold; }
    bool matches_cast_mode(bool quickcast) const {
        return selected_ && (selected_->touch_cast || is_held() == quickcast);
    }
    bool keep_touch_selection(const InputEvent& event);  // a tap that only selects
    bool releases(const InputEvent& event) const;

    // --- devices ---
    void observe(const InputEvent& event);          // every event, first of all
    bool loses_pad(const InputEvent& event) const;  // that of the player is gone
    InputDevice device() const { return device_; }  // that aims
    Vec2 movement() const;                          // of the left stick
    Vec2 aim_point(Vec2 origin, float reach, Vec2 pointer) const;
    std::string hint_text(std::string_view attack_binding) const;  // "let go to cast"...
    void reset();                                                  // the window lost the player's attention

    // --- what events mean ---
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
