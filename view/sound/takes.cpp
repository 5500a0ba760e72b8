#include "view/sound/takes.hpp"

#include "engine/audio/sound.hpp"

#include <algorithm>

namespace qf::takes {

using namespace synth;

static constexpr int rate = Sound::default_rate;

// Loud sounds saturate instead of clipping, and both ends fade, so that nothing clicks.
static Wave finished(Wave wave, double peak, int sample_rate) {
    double loudest = 1e-9;
    for (float& sample : wave) {
        sample = std::tanh(sample);
        loudest = std::max(loudest, std::abs(static_cast<double>(sample)));
    }
    const double attack = sample_rate / 1000.0, fade = sample_rate / 50.0;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        double begun = std::min(1.0, static_cast<double>(i) / attack);
        double left = std::min(1.0, static_cast<double>(wave.size() - 1 - i) / fade);
        wave[i] *= static_cast<float>(peak / loudest * begun * left);
    }
    return wave;
}

// A blade meets a body: the edge rings for a moment, the body takes the rest.
Wave weapon_contact(int take) {
    const double weight = take == 0 ? 118 : 96, edge = take == 0 ? 2350 : 1870;
    Rng rng(take == 0 ? 4111 : 4127);
    Phase body(rate);
    BandPass flesh(rate), spray(rate);
    Decay thump(21, rate), tear(34, rate), ring(58, rate), snap(260, rate), glide(38, rate);
    auto sample = [&](double s, double) {
        double noise = rng.range(-1.0, 1.0), ringing = ring();
        double steel = sine(edge * s) + 0.6 * sine(1.51 * edge * s) + 0.35 * sine(2.27 * edge * s);
        return 1.1 * sine(body(weight * (0.55 + 0.9 * glide()))) * thump() +
               2.2 * flesh(noise, 620, 1.4) * tear() + 0.24 * steel * ringing +
               0.7 * spray(noise, 3400, 1) * snap();
    };
    return finished(wave(0.26, rate, sample), 0.78, rate);
}

// Something heavy arrives from very far: a crack, a boom, and then everything it threw up comes down again.
Wave meteor_impact(int take) {
    const double size = 1 - 0.17 * take;
    Rng rng(static_cast<std::uint64_t>(5003 + take));
    Phase boom_phase(meteor_rate);
    LowPass rumble, rumble_again;
    BandPass debris(meteor_rate), blaze(meteor_rate);
    Decay boom(4.6 / size, meteor_rate), glide(9, meteor_rate), rolling(3.4 / size, meteor_rate),
        crack(55, meteor_rate), burning(7, meteor_rate);
    double next_stone = 0.12, stone = 0;
    auto sample = [&](double s, double u) {
        double noise = rng.range(-1.0, 1.0);
        if (s > next_stone) {
            next_stone = s + rng.range(0.012, 0.07);
            stone = rng.range(0.4, 1.0) * (1 - u) * (1 - u);
        }
        stone *= 0.986;
        double deep = rumble_again(rumble(noise, 0.05), 0.12);
        return 1.25 * sine(boom_phase((36 + 72 * glide()) / size)) * boom() + 5.5 * deep * rolling() +
               1.1 * noise * crack() + 1.2 * debris(noise * stone, 1500 + 260.0 * take, 3) +
               0.5 * blaze(noise, 2600, 0.8) * burning();
    };
    return finished(wave(1.45 * size, meteor_rate, sample), 0.86, meteor_rate);
}

// The blue dragon gathers sparks, ever faster; the red one draws breath through blood.
Wave storm_charge(bool red) {
    Rng rng(red ? 6007 : 6011);
    Phase hum(rate), overtone(rate), flutter(rate);
    BandPass air(rate), sparks(rate);
    double spark = 0;
    auto sample = [&](double, double u) {
        double noise = rng.range(-1.0, 1.0), grown = u * u;
        if (rng.chance((4 + 90 * grown) / rate)) spark = rng.range(0.5, 1.0);
        spark *= red ? 0.997 : 0.99;
        double pitch = red ? std::lerp(46, 92, grown) : std::lerp(110, 440, grown);
        double tremble = 0.7 + 0.3 * sine(flutter(std::lerp(7, 26, u)));
        double voice = red ? 0.8 * saw(hum(pitch)) + 0.4 * sine(overtone(2.02 * pitch))
                           : 0.55 * sine(hum(pitch)) + 0.3 * sine(overtone(3.01 * pitch));
        double breath = air(noise, red ? std::lerp(240, 900, u) : std::lerp(700, 3600, u), 2.2);
        return (0.42 * voice * tremble + 1.3 * breath + 1.6 * sparks(noise * spark, red ? 900 : 4200, 2)) *
               (0.03 + 0.97 * grown);
    };
    return finished(wave(1, rate, sample), 0.6, rate);
}

// Thunder at arm's length: each strike cracks the air. Then the blue storm hisses away, and the red one
// growls.
Wave storm_impact(bool red, bool triple) {
    Rng rng(red ? 7001 : 7013);
    LowPass thunder, more_thunder, soften;
    BandPass tear(rate), sizzle(rate);
    Phase boom(rate), growl(rate);
    Decay body(5, rate), rolling(2.7, rate), tail(2.3, rate), glide(12, rate);
    double strike = 0, flash = 1;
    int strikes = 0;
    const int all_strikes = triple ? 3 : 1;
    auto sample = [&](double s, double) {
        if (strikes < all_strikes && s >= 0.085 * strikes) strike = 1 - 0.18 * strikes++;
        strike *= 0.99945;
        double noise = rng.range(-1.0, 1.0);
        if (rng.chance(38.0 / rate)) flash = rng.range(0.15, 1.0);
        double flicker = soften(flash, 0.004);
        double deep = more_thunder(thunder(noise, 0.06), 0.16);
        double crack = 1.5 * noise * strike * strike + 1.8 * tear(noise, red ? 800 : 1700, 0.9) * strike;
        double after = red ? 0.34 * saw(growl(52)) * (0.6 + 0.4 * sine(11 * s))
                           : 1.5 * sizzle(noise, 5200, 1.6) * flicker;
        return crack + 1.1 * sine(boom((red ? 34 : 44) + 60 * glide())) * body() +
               4.2 * deep * rolling() * (0.5 + 0.5 * flicker) +
               0.5 * after * tail() * std::min(1.0, s / 0.05);
    };
    return finished(wave(triple ? 1.6 : 1.3, rate, sample), 0.88, rate);
}

}
