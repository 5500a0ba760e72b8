#include "view/sound/recipes.hpp"

// The sounds of a great enemy before it strikes. Each swells until the blow falls, and each blow has a rhythm
// of its own, so that players recognise it with closed eyes.
namespace qf::recipes {

using namespace synth;

// Grows towards the blow, and breaks off there. `halfway` is its value after half of the time.
static double swell(double u, double halfway) {
    return u / ((1 / halfway - 2) * (1 - u) + 1) * (1 - smoothstep(0.94, 1, u));
}

// Two strokes, the second deeper and louder.
static Wave wings_rise() {
    Rng rng(411);
    LowPass air;
    return wave(0.5, rate, [&](double, double u) {
        const double stroke = std::pow(std::sin(2 * std::numbers::pi * u), 2);
        return air(rng.range(-1.0, 1.0), 0.07 + 0.1 * stroke) * stroke * (0.7 + 0.9 * u);
    });
}

// A long breath in, with the first sparks in it.
static Wave fire_drawn() {
    Rng rng(733);
    BandPass throat(rate);
    Decay spark(90, rate);
    return wave(0.7, rate, [&](double, double u) {
        if (rng.chance(0.0004 + 0.0012 * u)) spark = Decay(90, rate);
        const double noise = rng.range(-1.0, 1.0);
        return (1.35 * throat(noise, std::lerp(260, 1500, u), 3) + 0.3 * noise * spark()) * swell(u, 0.5);
    });
}

// A dry cough, and what it brings up.
static Wave ember_coughed() {
    Rng rng(27);
    Phase chest(rate);
    BandPass throat(rate);
    return wave(0.26, rate, [&](double s, double u) {
        const double cough = throat(rng.range(-1.0, 1.0), std::lerp(420, 1900, u), 2.2);
        const double under = sine(chest(std::lerp(150, 88, u)));
        return (cough + 0.25 * under) * std::pow(std::sin(std::numbers::pi * std::sqrt(u)), 1.4) *
               (0.7 + 0.3 * sine(38 * s));
    });
}

// A voice that climbs two octaves.
static Wave sky_called() {
    Phase low(rate), high(rate);
    LowPass throat;
    return wave(0.5, rate, [&](double, double u) {
        const double pitch = 90 * std::pow(4, u);
        return 0.38 * throat(saw(low(pitch)) + 0.7 * saw(high(1.51 * pitch)), 0.2) * swell(u, 0.62);
    });
}

// A whistle that falls, and the rumble of what is coming.
static Wave meteors_fall() {
    Rng rng(90);
    Phase whistle(rate);
    LowPass low;
    return wave(0.9, rate, [&](double, double u) {
        const double falling = sine(whistle(std::lerp(1700, 260, u))) * (0.42 - 0.25 * u);
        return (falling + 1.8 * u * u * low(rng.range(-1.0, 1.0), 0.05)) * swell(u, 0.66);
    });
}

// A slab over gravel, in jerks.
static Wave stone_dragged() {
    Rng rng(58);
    LowPass dull;
    return wave(0.78, rate, [&](double s, double u) {
        const double jerk = 0.35 + 0.65 * std::pow(std::abs(sine(4.5 * s)), 0.5);
        return 1.4 * dull(rng.range(-1.0, 1.0), 0.09 + 0.1 * u) * jerk * swell(u, 0.57);
    });
}

// Steps under the ground that come faster and faster.
static Wave quake_rises() {
    Rng rng(31);
    LowPass rumble;
    Phase steps(rate);
    return wave(0.9, rate, [&](double s, double u) {
        const double beat = steps(std::lerp(3, 15, u)), since = beat - std::floor(beat);
        const double thud = sine(52 * s) * std::exp(-5 * since);
        return (0.75 * thud + 1.1 * u * rumble(rng.range(-1.0, 1.0), 0.04)) * swell(u, 0.66);
    });
}

// Soft ground that lifts.
static Wave earth_swells() {
    Phase body(rate);
    Rng rng(77);
    LowPass soil;
    return wave(0.6, rate, [&](double s, double u) {
        const double lift = sine(body(std::lerp(45, 150, u * u))) * (0.7 + 0.3 * sine(11 * s));
        return (0.5 * lift + 0.55 * soil(rng.range(-1.0, 1.0), 0.12)) * swell(u, 0.57);
    });
}

// Dry cracks that run away underfoot.
static Wave earth_cracks() {
    Rng rng(19);
    Phase cracks(rate);
    BandPass dry(rate);
    return wave(0.65, rate, [&](double, double u) {
        const double count = cracks(std::lerp(7, 26, u)), since = count - std::floor(count);
        return 3 * dry(rng.range(-1.0, 1.0) * std::exp(-11 * since), std::lerp(700, 1900, u), 2) *
               swell(u, 0.71);
    });
}

// The grunt of something that has no lungs.
static Wave boulder_lifted() {
    Rng rng(5);
    Phase grunt(rate);
    LowPass chest;
    return wave(0.45, rate, [&](double, double u) {
        const double voice = saw(grunt(std::lerp(62, 118, u))) + 0.8 * rng.range(-1.0, 1.0);
        return 0.5 * chest(voice, 0.11) * swell(u, 0.62);
    });
}

// A voice that mutters three syllables.
static Wave hex_muttered() {
    Phase voice(rate);
    BandPass mouth(rate);
    return wave(0.35, rate, [&](double, double u) {
        const double syllable = std::pow(std::sin(3 * std::numbers::pi * u), 2);
        const double said = mouth(saw(voice(std::lerp(150, 235, u))), std::lerp(520, 1250, u), 2.5);
        return 0.85 * said * syllable * (0.6 + 0.4 * u);
    });
}

// Bubbles that come up through mud, more and more of them.
static Wave mire_bubbles() {
    Phase bubbles(rate), pop(rate);
    Rng rng(29);
    LowPass mud;
    return wave(0.5, rate, [&](double, double u) {
        const double count = bubbles(std::lerp(8, 22, u)), since = count - std::floor(count);
        const double bubble = sine(pop(std::lerp(120, 430, since))) * std::exp(-4 * since);
        return (0.55 * bubble + 0.5 * mud(rng.range(-1.0, 1.0), 0.05)) * swell(u, 0.66);
    });
}

// Glass bells that are rung backwards.
static Wave lights_called() {
    Phase low(rate), high(rate);
    return wave(0.6, rate, [&](double s, double u) {
        const double chime = 0.5 * sine(low(740)) + 0.4 * sine(high(1113)) * (0.6 + 0.4 * sine(13 * s));
        return 0.6 * chime * swell(u, 0.25);
    });
}

// Steel that leaves its sheath.
static Wave blade_drawn() {
    Rng rng(64);
    BandPass edge(rate);
    Phase ring(rate);
    return wave(0.4, rate, [&](double, double u) {
        const double drawn = edge(rng.range(-1.0, 1.0), std::lerp(1500, 3400, u), 7);
        return (1.7 * drawn + 0.1 * sine(ring(2350))) * swell(u, 0.54);
    });
}

// Something is gathered in a hand.
static Wave spell_drawn() {
    Phase low(rate), high(rate);
    return wave(0.5, rate, [&](double s, double u) {
        const double pitch = std::lerp(210, 660, u * u);
        return 0.5 * (sine(low(pitch)) + 0.5 * sine(high(2.01 * pitch))) * (0.75 + 0.25 * sine(24 * s)) *
               swell(u, 0.54);
    });
}

// A rattle deep in a long throat, while the jaw opens.
static Wave jaws_part() {
    Phase rattle(rate), chest(rate);
    LowPass throat;
    return wave(0.42, rate, [&](double s, double u) {
        const double voice = throat(saw(rattle(std::lerp(74, 52, u))), std::lerp(0.05, 0.2, u));
        const double under = sine(chest(std::lerp(130, 92, u)));
        return (0.6 * voice + 0.4 * under) * (0.55 + 0.45 * sine(31 * s)) * swell(u, 0.66);
    });
}

// Ten nails, one after the other.
static Wave nails_spread() {
    Rng rng(10);
    BandPass nail(rate);
    return wave(0.4, rate, [&](double, double u) {
        const double count = 10 * u, since = count - std::floor(count);
        return 4 * nail(rng.range(-1.0, 1.0) * std::exp(-9 * since), std::lerp(1300, 2900, u), 5) *
               swell(u, 0.71);
    });
}

// Something large breathes in slowly.
static Wave night_gathers() {
    Rng rng(104);
    LowPass air;
    Phase under(rate);
    return wave(1.05, rate, [&](double, double u) {
        const double breath = air(rng.range(-1.0, 1.0), std::lerp(0.02, 0.16, u * u));
        return (1.2 * breath + 0.35 * sine(under(std::lerp(38, 76, u)))) * swell(u, 0.29);
    });
}

Wave windup(Sfx name) {
    switch (name) {
        case Sfx::wings_rise: return wings_rise();
        case Sfx::fire_drawn: return fire_drawn();
        case Sfx::ember_coughed: return ember_coughed();
        case Sfx::sky_called: return sky_called();
        case Sfx::meteors_fall: return meteors_fall();
        case Sfx::stone_dragged: return stone_dragged();
        case Sfx::quake_rises: return quake_rises();
        case Sfx::earth_swells: return earth_swells();
        case Sfx::earth_cracks: return earth_cracks();
        case Sfx::boulder_lifted: return boulder_lifted();
        case Sfx::hex_muttered: return hex_muttered();
        case Sfx::mire_bubbles: return mire_bubbles();
        case Sfx::lights_called: return lights_called();
        case Sfx::blade_drawn: return blade_drawn();
        case Sfx::spell_drawn: return spell_drawn();
        case Sfx::jaws_part: return jaws_part();
        case Sfx::nails_spread: return nails_spread();
        case Sfx::night_gathers: return night_gathers();
        default: return {};
    }
}

}
