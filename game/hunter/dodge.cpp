#include "game/hunter/dodge.hpp"

namespace qf {

bool Dodge::start(Vec2 direction, float recharge_s) {
    if (charges_ == 0) return false;
    if (charges_ == max_charges) next_charge_s_ = recharge_s;
    --charges_;
    direction_ = direction;
    left_s_ = duration_s;
    return true;
}

Vec2 Dodge::step(float seconds) {
    left_s_ -= seconds;
    return direction_ * (distance / duration_s * seconds);
}

void Dodge::recharge(float seconds, float recharge_s) {
    if (charges_ == max_charges) return;
    next_charge_s_ -= seconds;
    if (next_charge_s_ > 0) return;
    ++charges_;
    next_charge_s_ = recharge_s;
}

float Dodge::recharge_progress(float recharge_s) const {
    if (charges_ == max_charges || recharge_s <= 0) return 1;
    return glm::clamp(1 - next_charge_s_ / recharge_s, 0.0f, 1.0f);
}

}
