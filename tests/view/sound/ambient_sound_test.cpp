#include "view/sound/ambient_sound.hpp"

#include <gtest/gtest.h>

#include <cmath>

namespace qf {

TEST(AmbientSound, fades_rain_in_and_out) {
    Audio audio(Audio::Output::offline);
    audio.set_bus(Bus::music, 0, false);
    AmbientSound ambience(audio);
    auto loudness_of = [&](Weather weather) {
        for (int i = 0; i < 30; ++i) ambience.frame(0.1f, {Biome::gloamfen, weather});
        audio.mix(0.1);  // newer versions of OpenAL take a moment to change a volume
        double power = 0;
        const std::vector<float> heard = audio.mix(0.5);
        for (float sample : heard) power += static_cast<double>(sample) * sample;
        return std::sqrt(power / static_cast<double>(heard.size()));
    };
    EXPECT_EQ(loudness_of(Weather::local), 0);
    EXPECT_GT(loudness_of(Weather::rain), 0.002);
    EXPECT_LT(loudness_of(Weather::local), 1e-5);
}

}
