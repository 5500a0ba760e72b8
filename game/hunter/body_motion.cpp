#include "game/hunter/body_motion.hpp"

#include <cmath>

namespace qf {

namespace {

constexpr Vec2 at_rest{1, 1};
constexpr float pulse_growth_s = 0.07f, pulse_s = 0.2f, pulse_step_s = 0.16f;

float share_of(float age, float seconds) { return seconds > 0 ? glm::clamp(age / seconds, 0.0f, 1.0f) : 1; }
float cubic_out(float u) { return 1 - (1 - u) * (1 - u) * (1 - u); }
float quadratic_out(float u) { return 1 - (1 - u) * (1 - u); }
float back_out(float u) {  // overshoots a little and comes back
    constexpr float over = 1.70158f;
    u -= 1;
    return u * u * ((over + 1) * u + over) + 1;
}

}

void BodyMotion::begin(Kind kind, const BodyPose& from, float seconds, float delay) {
    *this = {};
    kind_ = kind;
    from_ = from;
    seconds_ = seconds;
    delay_ = delay;
}

void BodyMotion::lean(Vec2 direction, float strength, bool thrust, float seconds) {
    const float side = direction.x < 0 ? -1.0f : 1.0f;
    BodyPose from{direction * ((thrust ? 6 : 3) * strength), (thrust ? 0.09f : 0.25f) * strength * side,
                  at_rest};
    if (thrust) from.scale += 0.1f * glm::abs(direction);
    begin(Kind::lean, from, seconds > 0 ? seconds : thrust ? 0.16f : 0.25f);
}

void BodyMotion::pulse(Vec2 aim, bool on_foot) {
    begin(Kind::pulse, {on_foot ? aim * -2.5f : Vec2(0), 0, at_rest}, pulse_s);
}

void BodyMotion::spin() { begin(Kind::spin, {}, 0.28f); }

void BodyMotion::squash(Vec2 scale, float seconds) { begin(Kind::squash, {{0, 0}, 0, scale}, seconds); }

void BodyMotion::dodge(Vec2 direction) {
    const Vec2 way = glm::abs(direction);
    begin(Kind::squash, {{0, 0}, 0, at_rest + 0.3f * way - 0.18f * Vec2(way.y, way.x)}, 0.22f, 0.05f);
}

void BodyMotion::land_heavily(Vec2 aim) { begin(Kind::fall, {{0, -22}, aim.x * 0.12f, at_rest}, 0.12f); }

void BodyMotion::step(float seconds) {
    if (kind_ == Kind::none || kind_ == Kind::held) return;
    age_ += seconds;
    if (age_ < delay_ + seconds_) return;
    if (kind_ == Kind::fall)
        squash({1.18f, 0.78f}, 0.11f);
    else
        reset();
}

BodyPose BodyMotion::pose() const {
    const float share = share_of(age_ - delay_, seconds_);
    BodyPose now = from_;
    switch (kind_) {
        case Kind::none: return {};
        case Kind::held: return now;
        case Kind::lean:
            now.offset *= 1 - cubic_out(share);
            now.turn *= 1 - cubic_out(share);
            now.scale = lerp(from_.scale, at_rest, share);
            return now;
        case Kind::pulse: {
            const float grown = quadratic_out(share_of(age_, pulse_growth_s));
            const float shrunk = quadratic_out(share_of(age_ - pulse_growth_s, pulse_s - pulse_growth_s));
            now.scale = Vec2(1 + 0.08f * (grown - shrunk));
            now.offset *= 1 - quadratic_out(share_of(age_, pulse_step_s));
            return now;
        }
        case Kind::spin: now.turn = tau * cubic_out(share); return now;
        case Kind::squash: now.scale = lerp(from_.scale, at_rest, back_out(share)); return now;
        case Kind::fall:
            now.offset *= 1 - share * share;
            now.turn *= 1 - share;
            return now;
    }
    return {};
}

}
