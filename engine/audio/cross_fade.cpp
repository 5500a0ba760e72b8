#include "engine/audio/cross_fade.hpp"

#include <algorithm>
#include <utility>

namespace qf {

CrossFade::CrossFade(Audio& audio, Bus bus, double fade_seconds)
    : coming_{Voice(audio, bus), 1}, going_{Voice(audio, bus), 0}, fade_seconds_(fade_seconds) {}

void CrossFade::play(const Sound& sound) {
    std::swap(coming_, going_);
    coming_.level = 0;
    apply();
    coming_.voice.play(sound);
}

void CrossFade::step(double seconds) {
    if (!fading()) return;
    auto share = static_cast<float>(seconds / fade_seconds_);
    coming_.level = std::min(1.0f, coming_.level + share);
    going_.level = std::max(0.0f, going_.level - share);
    if (going_.level == 0) going_.voice.stop();
    apply();
}

void CrossFade::set_volume(float amplitude) {
    volume_ = amplitude;
    apply();
}

void CrossFade::apply() {
    coming_.voice.set_volume(volume_ * coming_.level);
    going_.voice.set_volume(volume_ * going_.level);
}

}
