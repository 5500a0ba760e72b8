#include "view/sound/battle_sounds.hpp"

#include "view/sound/recipes.hpp"

#include <array>

namespace qf::sfx {

using namespace synth;

namespace {

constexpr int rate = recipes::weather_rate;
constexpr double loop_s = 4;

Wave marching() {
    constexpr std::array<double, 7> drums{0, 1, 1.5, 2, 3, 3.25, 3.5};  // seconds
    Rng rng(1536);
    LowPass feet;
    BandPass harness(rate);
    return endless(loop_s, rate, [&](double s, double) {
        const double noise = rng.range(-1.0, 1.0), beat = std::fmod(s, 0.5);
        const double tread = std::exp(-11 * beat) + 0.6 * std::exp(-14 * std::fmod(s + 0.21, 0.5));
        double drum = 0;
        for (const double struck : drums)
            if (const double since = std::fmod(s - struck + loop_s, loop_s); since < 0.6)
                drum += std::exp(-9 * since) * sine(58 * since + 0.5 * (1 - std::exp(-30 * since)));
        return 0.9 * feet(noise, 0.09) * (0.35 + tread) + 0.05 * harness(noise, 3600, 2) * (0.4 + tread) +
               0.34 * drum;
    });
}

// Many small blows: each resonator rings again with every strike.
Wave clashing() {
    struct Blade {
        BandPass rings{rate};
        double loud = 0, pitch = 2000;
    };
    std::array<Blade, 7> blades;
    Rng rng(3072);
    LowPass shields;
    double thud = 0;
    return endless(loop_s, rate, [&](double, double) {
        const double noise = rng.range(-1.0, 1.0);
        double steel = 0;
        for (Blade& blade : blades) {
            if (rng.chance(9.0 / rate))
                blade.loud = rng.range(0.3, 1.0), blade.pitch = rng.range(1300.0, 3400.0);
            blade.loud *= 1 - 70.0 / rate;
            steel += blade.rings(noise * blade.loud, blade.pitch, 16);
        }
        if (rng.chance(14.0 / rate)) thud = rng.range(0.4, 1.0);
        thud *= 1 - 60.0 / rate;
        return 1.5 * steel + 1.3 * shields(noise * thud, 0.11);
    });
}

// Voices that never agree on a note, through the shape of an open mouth.
Wave roaring() {
    struct Throat {
        Phase phase{rate};
        double pitch, wavers, begins;
    };
    Rng rng(236);
    std::vector<Throat> throats;
    for (int i = 0; i < 26; ++i)
        throats.push_back(
            {.pitch = rng.range(105.0, 290.0), .wavers = rng.range(0.6, 2.2), .begins = rng.unit()});
    BandPass low(rate), high(rate), breath(rate);
    return endless(loop_s, rate, [&](double s, double) {
        double voices = 0;
        for (Throat& throat : throats) {
            const double swell = 0.5 + 0.5 * sine(throat.begins + throat.wavers * s);
            voices += saw(throat.phase(throat.pitch * (1 + 0.05 * swell))) * swell * swell;
        }
        const double air = rng.range(-1.0, 1.0);
        return 0.09 * low(voices, 620, 2.2) + 0.06 * high(voices, 1150, 3) + 0.10 * breath(air, 900, 1.2);
    });
}

// Two notes; the enemy's horn sounds longer and lower.
Wave blown(bool ours) {
    const double first = ours ? 146.8 : 87.3, second = ours ? 220 : 82.4, turns = ours ? 0.24 : 0.7;
    Phase phase(Sound::default_rate), beside(Sound::default_rate);
    LowPass bell, room;
    return wave(ours ? 1.3 : 1.9, Sound::default_rate, [&](double s, double u) {
        const double note = std::lerp(first, second, smoothstep(turns - 0.03, turns + 0.03, s));
        const double pitch = note * (1 + 0.004 * sine(5.2 * s));
        const double reed = saw(phase(pitch)) + 0.7 * saw(beside(pitch * 1.006));
        const double open = 0.05 + 0.13 * smoothstep(0, 0.25, s) * (1 - 0.6 * u);
        return 0.42 * room(bell(reed, open), 0.5) * smoothstep(0, 0.05, s) * (1 - smoothstep(0.6, 1, u));
    });
}

}

const Sound& army_marches() {
    static const Sound sound = Sound::from_wave(marching(), rate, true);
    return sound;
}

const Sound& armies_clash() {
    static const Sound sound = Sound::from_wave(clashing(), rate, true);
    return sound;
}

const Sound& army_roars() {
    static const Sound sound = Sound::from_wave(roaring(), rate, true);
    return sound;
}

const Sound& horn(bool ours) {
    static const std::array sounds{Sound::from_wave(blown(false)), Sound::from_wave(blown(true))};
    return sounds[ours];
}

}
