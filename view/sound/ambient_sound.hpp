#pragma once

#include "engine/audio/audio.hpp"
#include "view/atmosphere/local_sky.hpp"

#include <array>

namespace qf {

// A loop that another one takes the place of, the old fading while the new comes up.
class CrossFade {
public:
    CrossFade(Audio& audio, Bus bus, float volume, float seconds)
        : voices_{Voice(audio, bus), Voice(audio, bus)}, volume_(volume), seconds_(seconds) {}

    void turn_to(const Sound& sound);  // one without length is silence
    void step(float seconds);

private:
    std::array<Voice, 2> voices_;
    float volume_, seconds_;
    std::size_t current_ = 0;
    float mix_ = 1;  // how far the current one has come up
};

// What one hears of a country and its weather, wherever one looks.
class AmbientSound {
public:
    explicit AmbientSound(Audio& audio);

    void frame(float seconds, const LocalSky& sky);

private:
    CrossFade bed_, weather_;
    std::optional<LocalSky> heard_;
};

}
