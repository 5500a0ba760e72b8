#pragma once

#include "game/hunter/cast_input.hpp"
#include "game/hunter/hunter_sheet.hpp"

namespace qf {

// What only the screen knows about a player's input.
struct Pointing {
    Vec2 at{0, 0};                  // the pointer, in the world
    std::optional<Vec2> touch_aim;  // the direction of a finger that aims, at most 1 long
    bool over_control = false;      // the pointer is over the interface
    std::optional<Vec2> foe;        // the nearest one in the hunter's walking direction
    bool foes_near = false;
    bool sees_fight = false;  // a foe in view fights, or has just died
};

// The skill that a player is aiming: everything that an aim marker draws.
struct CastPreview {
    CastSlot slot = 0;
    CastGeometry geometry;
    Vec2 origin{0, 0}, requested{0, 0};
    std::optional<Vec2> endpoint;  // of a dash
};

// Controls a hunter with keyboard, mouse, gamepad and touch: turns the player's input into an intent. The
// screen passes each event twice, before and after the controls, and calls `step` before each step. An event
// that is handled here reaches no other handler and triggers no action.
class PlayerInput {
public:
    PlayerInput(const Actions& actions, const HunterSheet& hunter, Intent& intent)
        : cast_input(actions), actions_(actions), hunter_(hunter), intent_(intent) {}

    CastInput cast_input;

    bool take_early(const InputEvent& event);  // casts or cancels a selected skill
    // Selects a skill, or casts it where it was aimed. `at` is the event's place in the world.
    bool take_late(const InputEvent& event, std::optional<Vec2> at = {});
    void point(const Pointing& pointing);
    void step();
    void reset();  // when the player is away

    void press(Act act) { intent_.press(act); }  // as if by its key
    void accept(std::string offer) {             // by its name; "": the nearest
        intent_.offer = std::move(offer);
        intent_.press(Act::accept);
    }
    // The offers available here. The key accepts the first: the nearest, unless the player has selected
    // another.
    const SaidText* offer(std::size_t number) const;  // returns null if there are fewer
    void select_next_offer();
    // Each offer is shown at a fixed place while it exists. The place stays empty for a moment afterwards, so
    // that a late press doesn't accept another offer.
    struct OfferPlace {
        std::string name;  // of the offer; "": free
        int gone = 0;      // number of steps since the offer disappeared
    };
    const OfferPlace* offer_place(std::size_t place) const;  // returns null if free
    const SaidText* offer_at(std::size_t place) const;       // returns null if free, or if the offer is gone
    // Whether the gamepad button for offers casts its skill instead, because foes are near.
    bool accept_casts() const;
    // Called when a slot's key or its button on the screen is pressed. Returns false if it is empty or
    // nothing can be cast.
    bool press_cast_slot(CastSlot slot);
    CastSlot selected_cast_slot();  // aimed and ready; -1 if none
    std::optional<CastPreview> preview(const WorldQueries& world);
    Vec2 aim_point(float reach = 0) const;
    Vec2 way() const { return way_; }                        // the last walking direction
    bool aims_with_keys() const { return aims_with_keys_; }  // the mouse is idle, so its position is no aim
    // Whether the next click is a blow or a cast. Who stops striking may click on offers, also to get away.
    bool fights() const { return std::max(since_blow_s_, since_fight_s_) < 1 || cast_input.aims(); }

    void show_refusal(CastSlot slot) {  // of a requested cast
        if (slot < skill_slot_count) denied_[static_cast<std::size_t>(slot)] = deny_s;
    }
    float skill_deny_flash(int slot) const {  // 1 right after a refusal, then fading
        return denied_[static_cast<std::size_t>(slot)] / deny_s;
    }

private:
    static constexpr float deny_s = 0.25f;

    std::size_t first_offer() const;
    void notice_offers();
    void place_offers();
    void notice_mouse(const InputEvent& event);
    void notice_fight();
    void walk();
    CastSlot pending_cast_slot();
    void confirm_cast_slot(std::optional<Vec2> at);
    void ask_for_cast(CastSlot slot, std::optional<Vec2> at);
    float early_s() const;  // how long before the end of its cooldown a cast may be requested
    void deny(CastSlot slot);
    std::optional<Vec2> point_without_pointer() const;

    const Actions& actions_;
    const HunterSheet& hunter_;
    Intent& intent_;
    InputEvent event_;  // the one being handled
    Pointing pointing_;
    std::optional<Vec2> last_on_playfield_;
    std::array<float, skill_slot_count> denied_{};  // seconds left of each flash
    std::uint32_t aims_dropped_ = 0, blows_ = 0;
    std::string selected_offer_;  // "": the nearest
    std::string nearest_offer_;   // when the hunter last walked
    std::vector<OfferPlace> offer_places_;

    Vec2 way_{1, 0};
    bool mouse_held_ = false, aims_with_keys_ = false;
    float mouse_rests_s_ = 1e6f, since_blow_s_ = 1e6f, since_fight_s_ = 1e6f;
};

}
