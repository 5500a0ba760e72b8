#pragma once

#include "engine/audio/audio.hpp"

namespace qf {

// Plays music or ambient sound: a new one fades in while the old one fades out.
class CrossFade {
public:
    CrossFade(Audio& audio, Bus bus, double fade_seconds);

    void play(const Sound& sound);
    void step(double seconds);
    void set_volume(float amplitude);
    bool fading() const { return incoming_.level < 1 || outgoing_.voice.playing(); }

private:
    struct Side {
        Voice voice;
        float level;
    };
    void apply();
    Side incoming_, outgoing_;
    float volume_ = 1;
    double fade_seconds_;
};

}
