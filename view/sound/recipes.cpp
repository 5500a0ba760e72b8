#include "view/sound/recipes.hpp"

#include <algorithm>
#include <span>

namespace qf::recipes {

using namespace synth;

static Wave swing() {
    Rng rng(1337);
    LowPass air;
    return wave(0.08, rate, [&](double, double u) {
        return air(rng.range(-1.0, 1.0), 0.1 + 0.28 * u) * std::sin(std::numbers::pi * u) * 0.9;
    });
}

// Fades in within a millisecond, because a wave that begins loud begins with a click.
static double begun(double seconds) { return std::min(1000 * seconds, 1.0); }

static Wave player_hurt() {
    Phase phase(rate);
    return wave(0.12, rate, [&](double s, double u) {
        double growl = std::clamp(1.9 * saw(phase(std::lerp(230, 95, u))), -1.0, 1.0);
        return begun(s) * growl * std::pow(1 - u, 1.3) * 0.7;
    });
}

static Wave bolt() {
    Phase phase(rate);
    return wave(0.07, rate, [&](double s, double u) {
        return begun(s) * square(phase(std::lerp(1200, 300, u))) * std::pow(1 - u, 0.6) * 0.3;
    });
}

static Wave snare_fail() {
    Phase phase(rate);
    return wave(0.3, rate, [&](double s, double u) {
        double buzz = 0.6 + 0.4 * square(28 * s);
        return begun(s) * square(phase(std::lerp(380, 110, u))) * buzz * (1 - u) * 0.32;
    });
}

static Wave boss_screech() {
    Rng rng(999);
    Phase throat(rate), second_throat(rate);
    return wave(0.4, rate, [&](double, double u) {
        double pitch = std::lerp(1500, 340, std::pow(u, 0.7));
        double voice =
            (saw(throat(pitch)) + saw(second_throat(1.02 * pitch + 7))) / 2 + rng.range(-0.45, 0.45);
        double swell = std::min(u / 0.04, 1.0) * std::pow(1 - u, 1.1);
        return std::clamp(1.3 * voice, -1.0, 1.0) * swell * 0.65;
    });
}

// Stone on stone, and a little of the bronze beneath.
static Wave colossus_sweep() {
    Rng rng(368);
    LowPass low;
    return wave(0.34, rate, [&](double s, double) {
        double gravel = rng.range(-1.0, 1.0), rumble = low(gravel, 0.073);
        double thud = std::sin(two_pi * (49 * s + 1.3 * (1 - std::exp(-32 * s))));
        double bronze = sine(212 * s) * std::exp(-28 * s);
        double grit = (gravel - rumble) * std::exp(-48 * s) * 0.16;
        double swell = (1 - std::exp(-400 * s)) * (1 - smoothstep(0.23, 0.34, s));
        return swell *
               (0.56 * thud * std::exp(-15 * s) + 0.53 * rumble * std::exp(-8 * s) + 0.14 * bronze + grit);
    });
}

static Wave footstep(std::uint64_t seed, double brightness, double tap_hertz) {
    Rng rng(seed);
    LowPass ground;
    return wave(0.09, rate, [&](double s, double u) {
        double scrape = ground(rng.range(-1.0, 1.0), brightness);
        return (0.58 * scrape + 0.26 * sine(tap_hertz * s)) * std::sin(std::numbers::pi * u) *
               std::pow(1 - u, 1.3);
    });
}

// Small bells are high, and fade soon.
static Wave bell(double pitch, double quickness = 1) {
    struct Partial {
        double ratio, loudness, fading;
    };
    static constexpr Partial partials[] = {
        {0.5, 0.5, 4.7}, {1, 0.34, 5.1}, {1.2, 0.16, 8.5}, {2.73, 0.1, 19}};
    return wave(0.94 / quickness, rate, [&](double seconds, double) {
        double ringing = 0, s = seconds * quickness;
        for (const Partial& partial : partials)
            ringing +=
                partial.loudness * sine(partial.ratio * pitch * seconds) * std::exp(-partial.fading * s);
        return ringing * std::min(s / 0.003, 1.0) * (1 - smoothstep(0.75, 0.94, s));
    });
}

// The two bells of the deep, struck again at another size.
struct Stroke {
    double after, size;  // seconds; multiple of the bells' own pitch
    bool echo = false;
};

static Wave peal(std::span<const Stroke> strokes) {
    Wave whole;
    for (const Stroke& stroke : strokes) {
        const Wave rung = bell((stroke.echo ? 277 : 184) * stroke.size, stroke.size);
        const auto from = static_cast<std::size_t>(stroke.after * rate);
        whole.resize(std::max(whole.size(), from + rung.size()));
        for (std::size_t i = 0; i < rung.size(); ++i) whole[from + i] += 0.6f * rung[i];
    }
    return whole;
}

// A hammer on hot steel. Steel that can't be forged swallows the tone and hisses.
Wave anvil(bool rings) {
    struct Partial {
        double hertz, loudness, fading;
    };
    static constexpr Partial partials[] = {
        {612, 0.3, 9}, {1471, 0.26, 6.5}, {2236, 0.2, 8}, {3480, 0.14, 13}, {5120, 0.08, 21}};
    constexpr double lands = 0.05;
    Rng rng(4127);
    LowPass low, water;
    return wave(rings ? 1.0 : 0.8, rate, [&](double seconds, double u) {
        const double noise = rng.range(-1.0, 1.0), s = seconds - lands;
        const double swish = low(noise, 0.2) * std::clamp(seconds / lands, 0.0, 1.0) * 0.25;
        if (s < 0) return swish;
        double struck = 0.5 * sine(96 * s) * std::exp(-26 * s) + 0.3 * noise * std::exp(-160 * s);
        for (const Partial& partial : partials)
            struck += partial.loudness * sine(partial.hertz * s) *
                      std::exp(-partial.fading * (rings ? 1.0 : 7.0) * s);
        const double hiss =
            rings ? 0 : 0.3 * (noise - water(noise, 0.3)) * smoothstep(0, 0.12, s) * std::exp(-6 * s);
        return begun(s) * (0.75 * struck + hiss) * (1 - smoothstep(0.85, 1, u));
    });
}

Wave spirit() {
    static constexpr Stroke strokes[] = {{0, 6.4},   {0.08, 4.8, true}, {0.16, 3.2},
                                         {0.3, 1.6}, {0.3, 2.4},        {0.38, 4.8, true}};
    return peal(strokes);
}

struct Note {
    double hertz, seconds;
};

static Wave tune(std::span<const Note> notes, double reed, double flute, double loudness) {
    double seconds = 0;
    for (const Note& note : notes) seconds += note.seconds;
    Wave whole;
    for (const Note& note : notes) {
        Phase phase(rate);
        Wave sung = wave(note.seconds, rate, [&](double, double u) {
            double turn = phase(note.hertz);
            double swell = std::min(u / 0.03, 1.0) * std::pow(1 - u, 0.9);
            return (reed * square(turn) + flute * sine(turn)) * swell * loudness;
        });
        whole.insert(whole.end(), sung.begin(), sung.end());
    }
    whole.resize(static_cast<std::size_t>(seconds * rate));
    return whole;
}

static Wave fanfare() {
    static constexpr Note notes[] = {{523.25, 0.14}, {659.25, 0.14}, {783.99, 0.14}, {1046.5, 0.36}};
    return tune(notes, 0.3, 0.65, 0.32);
}

// Beams break, the walls come down, and stones go on rolling for a while.
static Wave house_falls() {
    Rng rng(4801);
    LowPass rumble, stones;
    BandPass beams(rate);
    Phase rolls(rate);
    return wave(1.5, rate, [&](double s, double u) {
        const double noise = rng.range(-1.0, 1.0);
        const double cracks = beams(noise * std::exp(-26 * std::fmod(s, 0.11)), 900, 2) * std::exp(-9 * s);
        const double landed = s < 0.22 ? 0 : std::exp(-4.2 * (s - 0.22));
        const double count = rolls(std::lerp(17, 5, u)), since = count - std::floor(count);
        return begun(s) * (1 - smoothstep(0.9, 1, u)) *
               (2.6 * cracks + landed * (2.2 * rumble(noise, 0.05) + 0.35 * sine(46 * s)) +
                0.55 * stones(noise, 0.3) * std::exp(-9 * since) * (1 - u) * (s > 0.25 ? 1 : 0));
    });
}

// Wood splinters, then a crown comes down among leaves.
static Wave tree_falls() {
    Rng rng(977);
    BandPass wood(rate);
    LowPass thud, leaves;
    return wave(0.95, rate, [&](double s, double u) {
        const double noise = rng.range(-1.0, 1.0), lands = std::max(0.0, s - 0.55);
        const double splits = wood(noise * std::exp(-38 * std::fmod(s, 0.07 + 0.05 * u)), 620, 3) * (s < 0.5);
        const double fallen = s < 0.55 ? 0 : std::exp(-9 * lands);
        return begun(s) * (1 - smoothstep(0.9, 1, u)) *
               (1.5 * splits * (0.3 + u) + fallen * (1.9 * thud(noise, 0.06) + 0.3 * leaves(noise, 0.5)));
    });
}

// Water on something hot: it bursts, and blows off steam.
static Wave steam_hisses() {
    Rng rng(3307);
    LowPass dull, soft;
    BandPass spits(rate);
    return wave(1.1, rate, [&](double s, double u) {
        const double noise = rng.range(-1.0, 1.0);
        const double hiss = soft(noise - dull(noise, std::lerp(0.08, 0.3, u)), 0.4);
        const double spat = spits(noise * std::exp(-50 * std::fmod(s, 0.083)), 1400, 3);
        return begun(s) * std::pow(1 - u, 1.6) * (0.6 * hiss + 0.8 * spat * (1 - u));
    });
}

// Sparks jump along the water, over a hum that breaks off.
static Wave current_runs() {
    Rng rng(5519);
    BandPass sparks(rate);
    LowPass hum;
    double spark = 0;
    return wave(0.5, rate, [&](double s, double u) {
        if (rng.chance(70.0 / rate)) spark = rng.range(0.4, 1.0);
        spark *= 1 - 300.0 / rate;
        const double crackle = sparks(rng.range(-1.0, 1.0) * spark, std::lerp(3600, 1700, u), 2.5);
        return begun(s) * std::pow(1 - u, 1.2) * (1.5 * crackle + 0.3 * hum(saw(98 * s), 0.2));
    });
}

Wave of(Sfx name) {
    static constexpr Note pickup[] = {{880, 0.06}, {1318.5, 0.06}};
    static constexpr Stroke rare[] = {{0, 2.15}, {0, 2.15, true}};
    static constexpr Stroke legendary[] = {
        {0, 0.8}, {0.12, 3.2}, {0.23, 6.4}, {0.35, 3.2, true}, {0.47, 6.4, true}};
    static constexpr Note grown[] = {{587.33, 0.09}, {880, 0.24}};
    static constexpr Note capture[] = {{523.25, 0.11}, {659.25, 0.11}, {783.99, 0.18}};
    switch (name) {
        case Sfx::swing: return swing();
        case Sfx::player_hurt: return player_hurt();
        case Sfx::bolt: return bolt();
        case Sfx::snare_fail: return snare_fail();
        case Sfx::boss_screech: return boss_screech();
        case Sfx::colossus_sweep: return colossus_sweep();
        case Sfx::house_falls: return house_falls();
        case Sfx::tree_falls: return tree_falls();
        case Sfx::steam_hisses: return steam_hisses();
        case Sfx::current_runs: return current_runs();
        case Sfx::step_leaf: return footstep(8723, 0.16, 104);
        case Sfx::step_stone: return footstep(6251, 0.34, 190);
        case Sfx::orun_toll_deep: return bell(184);
        case Sfx::orun_toll_echo: return bell(277);
        case Sfx::coin: return bell(1674, 9.1);
        case Sfx::find_rare: return peal(rare);
        case Sfx::find_legendary: return peal(legendary);
        case Sfx::pickup: return tune(pickup, 1, 0, 0.22);
        case Sfx::capture: return tune(capture, 0.35, 0.6, 0.3);
        case Sfx::level_up: return tune(grown, 0.25, 0.6, 0.26);
        case Sfx::victory: return fanfare();
        default: return windup(name);
    }
}

Wave biome_bed(std::array<float, 3> tones) {
    constexpr double seconds = 4;
    // Only whole periods, or the bed would click when it repeats. Shifts of an eighth of a hertz are
    // inaudible.
    auto closed = [](double hertz) { return std::round(hertz * seconds) / seconds; };
    double root = closed(tones[0]), fifth = closed(tones[1]), top = closed(tones[2]);
    return wave(seconds, bed_rate, [=](double s, double) {
        double breath = 0.65 + 0.35 * sine(0.25 + 0.25 * s);
        double pad = 0.095 * sine(root * s) + 0.045 * sine(fifth * s);
        double air = 0.025 * sine(top * s + 1.5 / two_pi * sine(0.5 * s));
        return (pad + air) * breath;
    });
}

}
