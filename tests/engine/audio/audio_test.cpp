/*
 * Plays generated tones through voices and cross fades and measures the mixed samples instead of
 * listening to a device. With the offline output, sound advances when mix() is called, so listen()
 * both measures and moves time on by 0.15 seconds by default. A CrossFade moves by its own step(),
 * and without any output voices follow the clock. Loudness is mostly compared with an earlier
 * measurement, which keeps the tests independent of the absolute level.
 */
#include "engine/audio/cross_fade.hpp"
#include "engine/base/clock.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

using namespace qf;

// A tone of 441 Hz completes whole waves in one second, so a loop of that length closes without a
// click.
static Sound tone(double seconds, bool loops = false, float amplitude = 0.8f) {
    std::vector<float> wave(static_cast<std::size_t>(seconds * Sound::default_rate));
    for (std::size_t i = 0; i < wave.size(); ++i)
        wave[i] = amplitude *
                  static_cast<float>(std::sin(2 * M_PI * 441 * static_cast<double>(i) / Sound::default_rate));
    return Sound::from_wave(wave, Sound::default_rate, loops);
}

struct Heard {
    float left = 0, right = 0;
};

// The peaks of both channels over the next `seconds`, after the mixer has adjusted to new volumes.
static Heard listen(Audio& audio, double seconds = 0.1) {
    audio.mix(0.05);
    std::vector<float> mixed = audio.mix(seconds);
    Heard heard;
    // Left and right samples alternate, so each step takes one pair.
    for (std::size_t i = 0; i < mixed.size(); i += 2) {
        heard.left = std::max(heard.left, std::abs(mixed[i]));
        heard.right = std::max(heard.right, std::abs(mixed[i + 1]));
    }
    return heard;
}

struct AudioTest : testing::Test {
    Audio audio{Audio::Output::offline};
};

TEST_F(AudioTest, volumes_of_voice_bus_and_master_multiply) {
    Voice voice(audio, Bus::sfx);
    voice.play(tone(1, true));
    float full = listen(audio).left;
    EXPECT_GT(full, 0.3f);
    audio.set_bus(Bus::sfx, 0.35f);
    EXPECT_NEAR(listen(audio).left / full, 0.35f, 0.01f);
    audio.set_bus(Bus::master, 0.5f);
    // -6.02 decibels is a factor of 10^(-6.02 / 20) = 0.5. With the master's 0.5 and the bus's
    // 0.35 that gives 0.35 / 4.
    voice.set_decibels(-6.02f);
    EXPECT_NEAR(listen(audio).left / full, 0.35f / 4, 0.01f);
    audio.set_bus(Bus::music, 0, false);
    EXPECT_GT(listen(audio).left, 0);
    // The last argument switches a bus off even at full volume; switching off music above left
    // this voice audible.
    audio.set_bus(Bus::sfx, 1, false);
    EXPECT_EQ(listen(audio).left, 0);
}

TEST_F(AudioTest, a_place_is_heard_from_its_side_and_falls_silent_at_its_range) {
    Voice voice(audio, Bus::sfx, 480);
    voice.play(tone(1, true));
    audio.listen_from({1000, 500});
    auto heard_at = [&](float x) {
        voice.set_place({x, 500});
        return listen(audio);
    };
    // The listener is at 1000 and the range is 480: the first two places are 116 away on either
    // side, 1400 is 400 away, and 1481 is one beyond the range.
    Heard left = heard_at(884), right = heard_at(1116), far = heard_at(1400), beyond = heard_at(1481);
    EXPECT_GT(left.left, 1.5f * left.right);
    EXPECT_NEAR(left.left, right.right, 0.01f);
    EXPECT_LT(far.right, right.right / 2);
    EXPECT_GT(far.right, 0);
    EXPECT_EQ(beyond.right, 0);
    // The voice is still at 1481, now 81 away, and must be heard again without another play().
    audio.listen_from({1400, 500});
    EXPECT_GT(listen(audio).right, 0);
}

TEST_F(AudioTest, sounds_end_and_loops_continue) {
    Voice once(audio, Bus::sfx), looping(audio, Bus::sfx), late(audio, Bus::sfx);
    once.play(tone(0.3));
    looping.play(tone(0.3, true));
    // The second argument is where in the sound to begin: 0.1 seconds are left, so this voice has
    // ended by 0.15.
    late.play(tone(0.3), 0.2);
    audio.mix(0.15);
    EXPECT_TRUE(once.playing());
    EXPECT_FALSE(late.playing());
    audio.mix(0.2);
    EXPECT_FALSE(once.playing());
    EXPECT_TRUE(looping.playing());
    looping.stop();
    EXPECT_FALSE(looping.playing());
}

TEST_F(AudioTest, one_sound_fades_into_the_next) {
    CrossFade beds(audio, Bus::music, 1.8);
    beds.play(tone(1, true));
    for (int i = 0; i < 18; ++i) beds.step(0.1);
    float full = listen(audio).left;
    beds.play(Sound::from_wave(std::vector<float>(4410, 0.0f), Sound::default_rate, true));  // silence
    beds.step(0.9);
    EXPECT_NEAR(listen(audio).left / full, 0.5f, 0.02f);
    EXPECT_TRUE(beds.fading());
    // Slightly more than the remaining 0.9, so that rounding cannot leave the fade unfinished.
    beds.step(0.91);
    EXPECT_FALSE(beds.fading());
    EXPECT_EQ(listen(audio).left, 0);
}

TEST_F(AudioTest, a_sound_that_still_fades_out_comes_back_without_a_jump) {
    CrossFade beds(audio, Bus::music, 1.8);
    const Sound here = tone(1, true), there = Sound({0, 0}, Sound::default_rate, true);
    beds.play(here);
    beds.step(1.8);
    beds.play(there);
    // A quarter of the fade has passed, so `here` is at 0.75. Playing it again must continue from
    // there, and another 0.45 brings it back to 1, which is 1.33 times as loud.
    beds.step(0.45);
    const float before = listen(audio).left;
    beds.play(here);
    EXPECT_NEAR(listen(audio).left, before, 0.01f * before);
    beds.step(0.45);
    EXPECT_GT(listen(audio).left, 1.2f * before);
}

TEST(AudioWithoutOutput, voices_run_by_the_clock) {
    clock::Frozen clock;
    Audio audio(Audio::Output::none);
    Voice voice(audio, Bus::sfx);
    EXPECT_FALSE(voice.playing());
    // Beginning 0.5 into a sound of 2 seconds leaves 1.5: it still plays after 1.4 and has ended
    // after 1.6.
    voice.play(tone(2), 0.5);
    clock.advance(1.4);
    EXPECT_TRUE(voice.playing());
    clock.advance(0.2);
    EXPECT_FALSE(voice.playing());
}

TEST(SoundTest, a_wav_file_has_a_header_before_its_samples) {
    const std::vector<std::int16_t> samples{0, 1000, -32768, 32767};
    const std::string file = to_wav(samples, 32000, 2);
    auto number_at = [&](std::size_t at) {
        std::uint32_t number = 0;
        // Copying the bytes avoids a misaligned read. The header is little-endian, so this expects
        // a machine that is too.
        std::memcpy(&number, file.data() + at, sizeof number);
        return number;
    };
    ASSERT_EQ(file.size(), 44 + 8u);
    EXPECT_EQ(number_at(4), file.size() - 8) << "the size of the rest";
    EXPECT_EQ(number_at(24), 32000u) << "samples per second";
    EXPECT_EQ(number_at(28), 32000u * 2 * 2) << "bytes per second";
    EXPECT_EQ(std::memcmp(file.data() + 44, samples.data(), 8), 0);
}
