#pragma once

#include "game/hunter/cast_input.hpp"
#include "game/hunter/proto_player.hpp"
#include "game/skills/hunter_skills.hpp"

namespace qf {

// What only the screen knows about a player's hands.
struct Pointing {
    Vec2 at{0, 0};                                 // the pointer, in the world
    std::optional<Vec2> touch_aim;                 // a finger that aims: a way, at most 1 long
    bool over_control = false;                     // the pointer rests on the interface
    bool owns_attack = false, owns_dodge = false;  // the press began on the interface, and stays its own
};

// The skill that a player is aiming: all that an aim marker draws.
struct CastPreview {
    CastSlot slot = 0;
    CastGeometry geometry;
    Vec2 origin{0, 0}, requested{0, 0};
    std::optional<Vec2> endpoint;  // of a dash
};

// Plays a hunter with keyboard, mouse, gamepad and touch: turns what the player does
// into the hunter's intent. The screen gives it each event twice, before the
// controls see it and after they left it, and calls `step` before each step.
class PlayerInput {
public:
    explicit PlayerInput(const Actions& actions) : cast_input(actions), actions_(actions) {}

    CastInput cast_input;

    bool take_early(const InputEvent& event, ProtoPlayer& hunter);  // true: nobody else should see it
    // `at` is the event's place in the world.
    bool take_late(const InputEvent& event, ProtoPlayer& hunter, std::optional<Vec2> at = {});
    void point(const Pointing& pointing);
    void step(ProtoPlayer& hunter);

    // A slot was pressed, by key or on its chip. False: it holds nothing, or nothing can be cast.
    bool press_cast_slot(CastSlot slot, const InputEvent& event, ProtoPlayer& hunter);
    CastSlot selected_cast_slot(const ProtoPlayer& hunter);  // aimed and ready; -1: none
    std::optional<CastPreview> preview(const ProtoPlayer& hunter);
    Vec2 aim_point(const ProtoPlayer& hunter, float reach = 0) const;

    // After a panel closed: the press that closed it is no attack, unless it reached the game.
    void resume_gameplay_input();

    float skill_deny_flash(int slot) const {  // 1 right after a refusal, then fading
        return denied_[static_cast<std::size_t>(slot)] / deny_s;
    }

private:
    static constexpr float deny_s = 0.25f;

    bool cast_input_open(const ProtoPlayer& hunter) const {
        return hunter.can_act() && !hunter.input_blocked;
    }
    CastSlot pending_cast_slot(const ProtoPlayer& hunter);
    void confirm_cast_slot(ProtoPlayer& hunter, std::optional<Vec2> at);
    void ask_for_cast(CastSlot slot, ProtoPlayer& hunter, std::optional<Vec2> at);
    void deny(CastSlot slot);
    std::optional<Vec2> point_without_pointer(const ProtoPlayer& hunter) const;
    bool pressed(std::string_view action) const;

    const Actions& actions_;
    Pointing pointing_;
    std::optional<Vec2> last_on_playfield_;
    std::array<float, skill_slot_count> denied_{};  // seconds left of a flash
    std::uint32_t aims_dropped_ = 0;
    std::optional<std::uint64_t> resumed_through_step_;
    std::vector<InputEvent> presses_since_resumed_;
};

}
