#include "view/sound/recipes.hpp"

// The sounds of the weather and of great fires: loops of noise, each four seconds long.
namespace qf::recipes {

using namespace synth;

namespace {

constexpr double loop_s = 4;

template <class Sample>
Wave loop(Sample sample) {
    return endless(loop_s, weather_rate, sample);
}

// Rises and falls `times` in a loop.
double swell(double seconds, int times, double turn = 0) {
    return 0.5 + 0.5 * sine(turn + times * seconds / loop_s);
}

// A soft hiss, and single drops.
class Rain {
public:
    double operator()() {
        const double hiss = rng_.range(-1.0, 1.0), dull = low_(hiss, 0.55);
        if (rng_.chance(90.0 / weather_rate))
            loud_ = rng_.range(0.2, 1.0), pitch_ = rng_.range(900.0, 2600.0);
        loud_ *= 1 - 260.0 / weather_rate;
        return 0.05 * (dull - lower_(dull, 0.12)) + 0.3 * drop_(hiss * loud_, pitch_, 7);
    }

private:
    Rng rng_{4111};
    LowPass low_, lower_;
    BandPass drop_{weather_rate};
    double loud_ = 0, pitch_ = 1000;
};

Wave rain() {
    Rain drops;
    return loop([&](double, double) { return drops(); });
}

// Wind howls where it is narrow.
Wave wind(double pitch, double howl) {
    Rng rng(977);
    BandPass broad(weather_rate), narrow(weather_rate);
    return loop([&](double s, double) {
        const double air = rng.range(-1.0, 1.0), gust = 0.35 + 0.65 * swell(s, 1) * swell(s, 2, 0.3);
        return gust * (0.22 * broad(air, pitch * (0.7 + 0.6 * swell(s, 1, 0.1)), 1.2) +
                       howl * narrow(air, 2.1 * pitch * (0.8 + 0.4 * swell(s, 2)), 14));
    });
}

// The hot wind of a fire, and its cracks. `often` is how many there are in a second.
Wave burning(double often, double crack_loudness) {
    Rng rng(2203);
    BandPass breath(weather_rate), crack(weather_rate);
    double loud = 0;
    return loop([&](double s, double) {
        const double air = rng.range(-1.0, 1.0);
        if (rng.chance(often / weather_rate)) loud = rng.range(0.3, 1.0);
        loud *= 1 - 420.0 / weather_rate;
        return 0.3 * (0.5 + 0.5 * swell(s, 1)) * breath(air, 170, 1.1) +
               crack_loudness * crack(air * loud, 1900, 3);
    });
}

// Rain, and thunder that never quite ends.
Wave red_storm() {
    Rain drops;
    Rng rng(709);
    LowPass deep, deeper;
    return loop([&](double s, double) {
        const double roll = deeper(deep(rng.range(-1.0, 1.0), 0.02), 0.02);
        return 0.8 * drops() + 2.6 * roll * (0.3 + 0.7 * swell(s, 1, 0.2) * swell(s, 3));
    });
}

}

Wave ground_fire() { return burning(24, 0.7); }

Wave weather(Weather weather) {
    switch (weather) {
        case Weather::rain: return rain();
        case Weather::snow: return wind(310, 0.03);
        case Weather::blizzard: return wind(430, 0.22);
        case Weather::ash: return burning(7, 0.3);
        case Weather::crimson: return red_storm();
        case Weather::local:
        case Weather::clear: break;
    }
    return {};
}

}
