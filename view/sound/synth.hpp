#pragma once

#include "engine/base/rng.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

// The parts that sounds are made of. Everything steps once for each sample of a wave.
namespace qf::synth {

using Wave = std::vector<float>;

constexpr double two_pi = 2 * std::numbers::pi;

// Makes a wave by asking for each sample in turn: `sample(seconds, share)`, where share runs from 0 to 1.
template <class Sample>
Wave wave(double seconds, int rate, Sample sample) {
    Wave made(static_cast<std::size_t>(seconds * rate));
    for (std::size_t i = 0; i < made.size(); ++i)
        made[i] = static_cast<float>(
            sample(static_cast<double>(i) / rate, static_cast<double>(i) / static_cast<double>(made.size())));
    return made;
}

// Makes a wave that can be looped. Noise never ends where it began, so its end is faded into its beginning.
template <class Sample>
Wave endless(double seconds, int rate, Sample sample) {
    constexpr double joint_s = 0.5;
    Wave whole = wave(seconds + joint_s, rate, sample);
    const auto joint = static_cast<std::size_t>(joint_s * rate), length = whole.size() - joint;
    for (std::size_t i = 0; i < joint; ++i) {
        const double share = static_cast<double>(i) / static_cast<double>(joint);
        whole[i] = static_cast<float>(whole[i] * std::sqrt(share) + whole[length + i] * std::sqrt(1 - share));
    }
    whole.resize(length);
    return whole;
}

// The phase of a tone that may glide, in whole turns.
class Phase {
public:
    explicit Phase(int rate) : rate_(rate) {}
    double operator()(double hertz) { return turns_ += hertz / rate_; }

private:
    double turns_ = 0;
    int rate_;
};

inline double sine(double phase) {  // in single precision, which is three times as fast
    return std::sin(static_cast<float>(two_pi * (phase - static_cast<double>(static_cast<long>(phase)))));
}
inline double square(double phase) { return phase - std::floor(phase) < 0.5 ? 1 : -1; }
inline double saw(double phase) { return 2 * (phase - std::floor(phase)) - 1; }

// Dulls a signal; `share` is how far it follows each new sample.
class LowPass {
public:
    double operator()(double sample, double share) { return level_ += share * (sample - level_); }

private:
    double level_ = 0;
};

// Lets only frequencies around one pitch pass. A narrow one rings.
class BandPass {
public:
    explicit BandPass(int rate) : rate_(rate) {}
    double operator()(double sample, double hertz, double narrowness) {
        double step = 2 * std::sin(std::numbers::pi * std::min(hertz / rate_, 0.16));
        low_ += step * band_;
        band_ += step * (sample - low_ - band_ / narrowness);
        return band_ / narrowness;
    }

private:
    double low_ = 0, band_ = 0;
    int rate_;
};

// Falls from 1 towards 0. `speed` is how many times a second it falls to a third.
class Decay {
public:
    Decay(double speed, int rate) : factor_(std::exp(-speed / rate)) {}
    double operator()() { return level_ *= factor_; }

private:
    double level_ = 1, factor_;
};

inline double smoothstep(double from, double to, double value) {
    double share = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}

}
