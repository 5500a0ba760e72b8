#pragma once

#include "game/hunter/hunter.hpp"

namespace qf {

// How well a bot plays. The defaults are those of an experienced player.
struct PlayerHabits {
    float key_every_s = 0.3f;
    float reaction_s = 0;               // before it reacts to a warning
    float strikes_s = 1, strays_s = 0;  // alternates between attacking and not attacking
    float steps_back_s = 0;             // how long it retreats before a sip
};
inline constexpr PlayerHabits average_habits{
    .key_every_s = 0.5f, .reaction_s = 0.3f, .strikes_s = 3, .strays_s = 0.7f, .steps_back_s = 0.4f};
inline constexpr PlayerHabits beginner_habits{
    .key_every_s = 0.9f, .reaction_s = 0.3f, .strikes_s = 1.6f, .strays_s = 1.2f, .steps_back_s = 1};

// Plays a hunter like an experienced player, for the workbench: presses a key every 0.3 s, casts openers
// before the skills that profit from them, gathers charge before spending it, dodges two of three warnings,
// and drinks when half of its health is gone. A bot that dodges also walks off warned ground and out of the
// way of shots.
class PlayerBot {
public:
    explicit PlayerBot(Hunter& hunter, bool casts = true, bool dodges = true, const PlayerHabits& habits = {})
        : hunter_(hunter), casts_(casts), dodges_(dodges), habits_(habits) {}

    void play(float notices = 1e6f);  // approaches the nearest foe within that distance
    bool fights() const { return fights_; }

private:
    const Body* nearest_foe(float within) const;
    void press_best(const Body& foe, float distance);
    bool waits(const SkillDef& skill, const Body& foe) const;
    bool strays() const;
    void sip(Vec2 from);
    void avoid();
    void dodge();

    Hunter& hunter_;
    bool casts_, dodges_, fights_ = false;
    const PlayerHabits habits_;
    float steps_back_s_ = 0;
};

}
