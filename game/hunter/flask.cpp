/*
 * Keeps the charges, the healing under way and the kills toward the next charge. drink() gives the
 * first part at once, and step() must then be called as time passes to deliver the slow part.
 */
#include "game/hunter/flask.hpp"

#include <algorithm>

namespace qf {

bool Flask::drink(Body& drinker) {
    if (charges_ == 0 || heal_left_s_ > 0 || drinker.hp >= drinker.max_hp) return false;
    --charges_;
    drinker.hp = std::min(drinker.hp + share_at_once * drinker.max_hp, drinker.max_hp);
    hp_after_sip_ = drinker.hp;
    heal_left_s_ = drinker.hp < drinker.max_hp ? heal_s : 0;
    // With 100 full health, a sip at 30 lifts it to 50 at once, and 0.2 * 100 / 2 = 10 a second
    // then lifts it to 70.
    heal_per_s_ = share_over_time * drinker.max_hp / heal_s;
    return true;
}

float Flask::step(float seconds, Body& drinker) {
    if (heal_left_s_ <= 0 || seconds <= 0) return 0;
    const float healing = std::min(seconds, heal_left_s_);
    heal_left_s_ -= healing;
    drinker.hp = std::min(drinker.hp + heal_per_s_ * healing, drinker.max_hp);
    if (drinker.hp >= drinker.max_hp) heal_left_s_ = 0;
    return heal_left_s_ > 0 ? 0 : drinker.hp - hp_after_sip_;
}

// Kills made with a full flask don't count.
bool Flask::count_kill() {
    if (charges_ == max_charges)
        kills_ = 0;
    else if (++kills_ == kills_per_charge) {
        kills_ = 0;
        ++charges_;
        return true;
    }
    return false;
}

}
