/*
 * Fades between two voices that swap roles with each new sound; step() moves their levels and
 * apply() multiplies them by the common volume.
 */
#include "engine/audio/cross_fade.hpp"

#include <algorithm>
#include <utility>

namespace qf {

CrossFade::CrossFade(Audio& audio, Bus bus, double fade_seconds)
    : incoming_{Voice(audio, bus), 1}, outgoing_{Voice(audio, bus), 0}, fade_seconds_(fade_seconds) {}

void CrossFade::play(const Sound& sound) {
    std::swap(incoming_, outgoing_);
    // The sound that was fading out is wanted again, so it rises from its present level instead of
    // restarting.
    if (incoming_.voice.playing() && incoming_.voice.sound() == sound) return;  // it only comes back
    incoming_.level = 0;
    apply();
    incoming_.voice.play(sound);
}

void CrossFade::step(double seconds) {
    if (!fading()) return;
    auto share = static_cast<float>(seconds / fade_seconds_);
    incoming_.level = std::min(1.0f, incoming_.level + share);
    outgoing_.level = std::max(0.0f, outgoing_.level - share);
    // fading() stays true while this voice plays.
    if (outgoing_.level == 0) outgoing_.voice.stop();
    apply();
}

void CrossFade::set_volume(float amplitude) {
    volume_ = amplitude;
    apply();
}

void CrossFade::apply() {
    incoming_.voice.set_volume(volume_ * incoming_.level);
    outgoing_.voice.set_volume(volume_ * outgoing_.level);
}

}
