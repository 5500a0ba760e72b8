/*
 * Runs the dash: start() spends a charge and sets the clock, step() returns the movement for the
 * caller to apply, and leaves_image() looks at the clock after a step. recharge() runs beside it
 * and returns one charge at a time. tell_dodge() only reports effects to the stage.
 */
#include "game/hunter/dodge.hpp"

#include "game/stage/happenings.hpp"
#include "game/stage/stage.hpp"

namespace qf {

bool Dodge::start(Vec2 direction, float recharge_s) {
    if (charges_ == 0) return false;
    // The wait begins with the first charge spent. A dodge during that wait leaves it alone, so
    // dodging again doesn't delay the charge already on its way.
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

bool Dodge::leaves_image(float before) const {
    // `before` is excluded and the current age included, so consecutive steps report a moment
    // once: a step from 0.05 to 0.067 seconds covers 0.055.
    for (float moment : {0.02f, 0.055f, 0.09f})
        if (before < moment && moment <= seconds()) return true;
    return false;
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

void tell_dodge(Stage& stage, BodyId who, Vec2 from, Vec2 to) {
    stage.tell(PlaySfx{Sfx::swing, from, -16});
    stage.tell(Burst{.at = from,
                     .direction = direction_of(from - to),
                     .amount = 8,
                     .lifetime = 0.28f,
                     .spread_deg = 24,
                     .v_min = 60,
                     .v_max = 150,
                     .s_min = 0.6f,
                     .s_max = 1.4f,
                     .colour = {0.55f, 0.9f, 1, 0.75f}});
    stage.tell(CastEffect{.shape = CastShape::ribbon_streak,
                          .who = who,
                          .at = from,
                          .to = to,
                          .life = 0.25f,
                          .width = 7,
                          .tone = Tone::azure});
}

}
