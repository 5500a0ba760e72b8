#pragma once

#include "game/stage/body.hpp"

namespace qf {

// The healing flask. A sip heals a fifth of full health at once and another fifth over two seconds. Kills
// refill it.
class Flask {
public:
    static constexpr int max_charges = 2, kills_per_charge = 6;
    static constexpr float heal_s = 2, share_at_once = 0.2f, share_over_time = 0.2f;

    bool drink(Body& drinker);                 // returns false if empty, still healing, or at full health
    float step(float seconds, Body& drinker);  // when healing ends: returns the total healed since the sip
    bool count_kill();                         // returns true if this kill filled a charge
    void refill() { *this = {}; }

    int charges() const { return charges_; }
    int kills() const { return kills_; }
    float heal_left_s() const { return heal_left_s_; }

private:
    int charges_ = max_charges, kills_ = 0;
    float heal_left_s_ = 0, heal_per_s_ = 0, hp_after_sip_ = 0;
};

}
