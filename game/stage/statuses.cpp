#include "game/stage/statuses.hpp"

namespace qf {

void Statuses::apply(Status status, float power, float seconds) {
    switch (status) {
        case Status::chill: return slow(seconds);
        case Status::ignite: return ignite(power, seconds);
        case Status::expose: expose_ = std::max(expose_, seconds); return;
        case Status::stagger: stagger_ = std::max(stagger_, seconds); return;
        case Status::bleed:
            stacks_ = std::min(stacks_ + 1, bleed_max_stacks);
            bleed_dps_ = std::max(bleed_dps_, power);
            bleed_ = seconds;
    }
}

// A burn that has ended leaves nothing behind: a weaker one burns as weakly as it is.
void Statuses::ignite(float damage_per_second, float seconds) {
    if (burn_ > 0) {
        burn_dps_ = std::max(burn_dps_, damage_per_second);
    } else {
        burn_dps_ = damage_per_second;
        burn_tick_ = 0;
    }
    burn_ = seconds;
}

void Statuses::clear(Status status) {
    switch (status) {
        case Status::chill: slow_ = 0; break;
        case Status::ignite: burn_ = 0; break;
        case Status::expose: expose_ = 0; break;
        case Status::stagger: stagger_ = 0; break;
        case Status::bleed: bleed_ = 0, stacks_ = 0; break;
    }
}

bool Statuses::has(Status status) const {
    switch (status) {
        case Status::chill: return slow_ > 0;
        case Status::ignite: return burn_ > 0;
        case Status::expose: return expose_ > 0;
        case Status::stagger: return stagger_ > 0;
        case Status::bleed: return bleed_ > 0;
    }
    return false;
}

float Statuses::detonate() {
    const float left = burn_ > 0 ? burn_dps_ * burn_ : 0;
    burn_ = 0;
    return left;
}

bool Statuses::count_stagger(float seconds) {
    if (stagger_ <= 0) return false;
    stagger_ = std::max(stagger_ - seconds, 0.0f);
    return true;
}

Color Statuses::tint() const {
    Color tint = burn_ > 0 ? Color(1.5f, 0.95f, 0.6f) : Color();
    if (slow_ > 0) tint = tint * Color(0.7f, 0.9f, 1.25f);
    if (bleed_ > 0) tint = tint * Color(1.15f, 0.72f, 0.72f);
    return expose_ > 0 ? tint * Color(1.1f, 0.95f, 1.2f) : tint;
}

}
