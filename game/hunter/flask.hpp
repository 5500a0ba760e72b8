#pragma once

#include "game/stage/body.hpp"

namespace qf {

// The healing flask: a sip heals a fifth at once and a fifth over two seconds; kills refill it.
class Flask {
public:
    static constexpr int max_charges = 2, kills_per_charge = 6;
    static constexpr float heal_s = 2, share_at_once = 0.2f, share_over_time = 0.2f;

    bool drink(Body& drinker);                 // false: empty, still healing, or nothing to heal
    float step(float seconds, Body& drinker);  // in the last one, what it has healed since the sip
    bool count_kill();                         // true when this kill filled a charge
    void refill() { *this = {}; }

    int charges() const { return charges_; }
    int kills() const { return kills_; }
    float heal_left_s() const { return heal_left_s_; }

private:
    int charges_ = max_charges, kills_ = 0;
    float heal_left_s_ = 0, heal_per_s_ = 0, hp_after_sip_ = 0;
};

}
