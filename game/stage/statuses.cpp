#include "game/stage/statuses.hpp"

namespace qf {

void Statuses::apply(Status status, float power, float seconds, Ref<Body> source) {
    switch (status) {
        case Status::chill: return slow(seconds);
        case Status::ignite: return ignite(power, seconds, source);
        case Status::expose: expose_ = std::max(expose_, seconds); return;
        case Status::stagger: stagger_ = std::max(stagger_, seconds); return;
        case Status::bleed:
            stacks_ = std::min(stacks_ + 1, bleed_max_stacks);
            bleed_.dps = std::max(bleed_.dps, power);
            bleed_.left = seconds;
            bleed_.source = source;
    }
}

// The strength of a burn that has ended doesn't count: a new, weaker one burns at its own strength.
void Statuses::ignite(float damage_per_second, float seconds, Ref<Body> source) {
    if (burn_.left <= 0) burn_.dps = burn_.next = 0;
    burn_.dps = std::max(burn_.dps, damage_per_second);
    burn_.left = seconds;
    burn_.source = source;
}

void Statuses::clear(Status status) {
    switch (status) {
        case Status::chill: slow_ = 0; break;
        case Status::ignite: burn_.left = 0; break;
        case Status::expose: expose_ = 0; break;
        case Status::stagger: stagger_ = 0; break;
        case Status::bleed: bleed_.left = 0, stacks_ = 0; break;
    }
}

bool Statuses::has(Status status) const {
    switch (status) {
        case Status::chill: return slow_ > 0;
        case Status::ignite: return burn_.left > 0;
        case Status::expose: return expose_ > 0;
        case Status::stagger: return stagger_ > 0;
        case Status::bleed: return bleed_.left > 0;
    }
    return false;
}

float Statuses::detonate() {
    const float left = burn_.left > 0 ? burn_.dps * burn_.left : 0;
    burn_.left = 0;
    return left;
}

bool Statuses::count_stagger(float seconds) {
    if (stagger_ <= 0) return false;
    stagger_ = std::max(stagger_ - seconds, 0.0f);
    return true;
}

Color Statuses::tint() const {
    Color tint = burn_.left > 0 ? Color(1.5f, 0.95f, 0.6f) : Color();
    if (slow_ > 0) tint = tint * Color(0.7f, 0.9f, 1.25f);
    if (bleed_.left > 0) tint = tint * Color(1.15f, 0.72f, 0.72f);
    return expose_ > 0 ? tint * Color(1.1f, 0.95f, 1.2f) : tint;
}

}
