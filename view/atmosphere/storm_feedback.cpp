/*
 * Turns a strike into a shake of the view and a rumble, each with its own setting. `impact` starts
 * both, and `sample` should be called once per frame, as it also runs the shake's time down.
 */
#include "view/atmosphere/storm_feedback.hpp"

#include "engine/base/clock.hpp"
#include "game/settings/settings.hpp"

namespace qf {

static constexpr float duration_s = 0.38f;

void StormFeedback::impact(Vec2 center, float radius, const Rect& seen) {
    constexpr float unfelt_from = 0.55f;  // heights of the view away
    const Vec2 away = seen.center() - center;
    const float distance = std::max(glm::length(away) - radius, 0.0f);
    // In a view 360 high, the effect fades out 198 pixels from the strike's edge.
    const float gain = 1 - glm::smoothstep(0.0f, unfelt_from * seen.size.y, distance);
    if (gain <= 0) return;
    // A weaker strike doesn't replace a stronger shake until that has faded enough: 0.8 with half
    // its time left yields to 0.4.
    if (settings().display.screen_shake && gain >= strength_ * left_s_ / duration_s) {
        left_s_ = duration_s;
        strength_ = gain;
        // A strike in the very middle has no direction to normalize, so the view jolts upwards.
        axis_ = glm::length(away) <= 1 ? Vec2(0, -1) : glm::normalize(away);
    }
    vibrate(gain);
}

void StormFeedback::vibrate(float gain) {
    constexpr double quiet_s = 0.23, rumbles_s = 0.16;
    if (!settings().display.vibration || clock::seconds() < quiet_until_) return;
    quiet_until_ = clock::seconds() + quiet_s;
    display_.rumble(0.36f * gain, 0.78f * gain, rumbles_s);
}

Vec2 StormFeedback::sample(float seconds, float zoom) {
    constexpr float along = 8, aside = 3;  // logical pixels
    if (!settings().display.screen_shake) left_s_ = 0;
    if (left_s_ <= 0) return {0, 0};
    const float phase = 77 * (duration_s - left_s_), share_left = left_s_ / duration_s;
    left_s_ = std::max(left_s_ - seconds, 0.0f);
    const Vec2 swing = axis_ * along * std::cos(phase) + left_of(axis_) * aside * std::sin(0.73f * phase);
    // Squaring the share lets the shake die out softly. Dividing by the zoom turns logical pixels
    // into those of the world.
    return swing * strength_ * share_left * share_left / std::max(zoom, 0.1f);
}

}
