#pragma once

#include "game/hunter/cast_input.hpp"
#include "game/hunter/hunter_sheet.hpp"

namespace qf {

// What only the screen knows about a player's hands.
struct Pointing {
    Vec2 at{0, 0};                  // the pointer, in the world
    std::optional<Vec2> touch_aim;  // a finger that aims: a way, at most 1 long
    bool over_control = false;      // the pointer rests on the interface
    std::optional<Vec2> foe;        // the nearest one on the hunter's way
    bool foes_near = false;
};

// The skill that a player is aiming: all that an aim marker draws.
struct CastPreview {
    CastSlot slot = 0;
    CastGeometry geometry;
    Vec2 origin{0, 0}, requested{0, 0};
    std::optional<Vec2> endpoint;  // of a dash
};

// Plays a hunter with keyboard, mouse, gamepad and touch: turns what the player does into an intent. The
// screen shows it each event twice, before the controls and after them, and calls `step` before each step.
// An event that it took is nobody else's, and presses no action.
class PlayerInput {
public:
    PlayerInput(const Actions& actions, const HunterSheet& hunter, Intent& intent)
        : cast_input(actions), actions_(actions), hunter_(hunter), intent_(intent) {}

    CastInput cast_input;

    bool take_early(const InputEvent& event);  // a cast that waits is let go or put away
    // A skill is chosen, or cast where it was aimed. `at` is the event's place in the world.
    bool take_late(const InputEvent& event, std::optional<Vec2> at = {});
    void point(const Pointing& pointing);
    void step();
    void reset();  // the player is away

    void press(Act act) { intent_.press(act); }  // as if by its key
    void accept(std::string offer) {             // by its name; "": the nearest
        intent_.offer = std::move(offer);
        intent_.press(Act::accept);
    }
    // What can be begun here. The key takes the first: the nearest, until the player turns to another.
    const SaidText* offer(std::size_t number) const;  // null: there are not so many
    void select_next_offer();
    // Each is shown at a place of its own as long as it stands, and a moment later nothing else is yet: who
    // presses then means what was there.
    struct OfferPlace {
        std::string name;  // of the offer; "": free
        int gone = 0;      // for so many steps
    };
    const OfferPlace* offer_place(std::size_t place) const;  // null: free
    const SaidText* offer_at(std::size_t place) const;       // null: free, or just gone
    bool accept_casts() const;  // a gamepad's button for offers has a skill, too, which near foes is meant
    // A slot was pressed, by key or on its chip. False: it holds nothing, or nothing can be cast.
    bool press_cast_slot(CastSlot slot);
    CastSlot selected_cast_slot();  // aimed and ready; -1: none
    std::optional<CastPreview> preview(const WorldQueries& world);
    Vec2 aim_point(float reach = 0) const;
    Vec2 way() const { return way_; }                        // that was walked last
    bool aims_with_keys() const { return aims_with_keys_; }  // the mouse rests, and shows no aim

    void show_refusal(CastSlot slot) {  // of a cast that was asked for
        if (slot < skill_slot_count) denied_[static_cast<std::size_t>(slot)] = deny_s;
    }
    float skill_deny_flash(int slot) const {  // 1 right after a refusal, then fading
        return denied_[static_cast<std::size_t>(slot)] / deny_s;
    }

private:
    static constexpr float deny_s = 0.25f;

    std::size_t first_offer() const;
    void place_offers();
    void notice_mouse(const InputEvent& event);
    void walk();
    CastSlot pending_cast_slot();
    void confirm_cast_slot(std::optional<Vec2> at);
    void ask_for_cast(CastSlot slot, std::optional<Vec2> at);
    float early_s() const;  // how long before its time a cast may be asked for
    void deny(CastSlot slot);
    std::optional<Vec2> point_without_pointer() const;

    const Actions& actions_;
    const HunterSheet& hunter_;
    Intent& intent_;
    InputEvent event_;  // that is being shown
    Pointing pointing_;
    std::optional<Vec2> last_on_playfield_;
    std::array<float, skill_slot_count> denied_{};  // seconds left of a flash
    std::uint32_t aims_dropped_ = 0;
    std::string selected_offer_;  // the name of an offer; "": the nearest
    std::vector<OfferPlace> offer_places_;

    Vec2 way_{1, 0};
    bool mouse_held_ = false, aims_with_keys_ = false;
    float mouse_rests_s_ = 1e6f;
};

}
