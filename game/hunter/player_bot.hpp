#pragma once

#include "game/hunter/hunter.hpp"

namespace qf {

// How somebody plays: as who has practised, unless it is said otherwise.
struct PlayerHabits {
    float key_every_s = 0.3f;
    float reaction_s = 0;               // a warning, once it stands
    float strikes_s = 1, strays_s = 0;  // by turns: strikes, then misses, looks around and steps about
    float steps_back_s = 0;             // before a sip
};
inline constexpr PlayerHabits average_habits{
    .key_every_s = 0.5f, .reaction_s = 0.3f, .strikes_s = 3, .strays_s = 0.7f, .steps_back_s = 0.4f};
inline constexpr PlayerHabits beginner_habits{
    .key_every_s = 0.9f, .reaction_s = 0.3f, .strikes_s = 1.6f, .strays_s = 1.2f, .steps_back_s = 1};

// Somebody who knows the game, played by the workbench: one key every 0.3 s, openers before what they open
// for, charge gathered before it is spent, two of three warnings dodged, a sip when half of the health is
// gone. Whoever dodges also walks off warned ground and out of the way of shots.
class PlayerBot {
public:
    explicit PlayerBot(Hunter& hunter, bool casts = true, bool dodges = true, const PlayerHabits& habits = {})
        : hunter_(hunter), casts_(casts), dodges_(dodges), habits_(habits) {}

    void play(float notices = 1e6f);  // goes for the nearest foe that is not farther away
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
