#include "view/sound/sfx.hpp"

#include <gtest/gtest.h>

#include <cmath>

using namespace qf;

static float peak(const Sound& sound, double from = 0, double to = 1e9) {
    std::span<const std::int16_t> samples = sound.samples();
    int loudest = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        double seconds = static_cast<double>(i) / sound.rate();
        if (seconds >= from && seconds < to)
            loudest = std::max(loudest, std::abs(static_cast<int>(samples[i])));
    }
    return static_cast<float>(loudest) / 32767;
}

TEST(Sfx, each_sound_has_its_length_and_loudness) {
    struct {
        Sfx name;
        std::size_t samples;
        float loudest;
    } cases[] = {
        {Sfx::swing, 3528, 0.9f},        {Sfx::player_hurt, 5292, 0.7f},    {Sfx::bolt, 3087, 0.3f},
        {Sfx::snare_fail, 13230, 0.32f}, {Sfx::boss_screech, 17640, 0.65f}, {Sfx::colossus_sweep, 14994, 1},
        {Sfx::step_leaf, 3969, 0.84f},   {Sfx::step_stone, 3969, 0.84f},    {Sfx::orun_toll_deep, 41454, 1},
        {Sfx::orun_toll_echo, 41454, 1}, {Sfx::pickup, 5292, 0.22f},        {Sfx::capture, 17640, 0.285f},
        {Sfx::victory, 34398, 0.304f},
    };
    for (const auto& [name, samples, loudest] : cases) {
        const Sound& sound = sfx::sound_of(name);
        EXPECT_EQ(sound.samples().size(), samples) << word_of(name);
        EXPECT_LE(peak(sound), loudest + 0.001f) << word_of(name);
        EXPECT_GT(peak(sound), 0.1f) << word_of(name);
        EXPECT_EQ(sound, sfx::sound_of(name)) << "made twice";
    }
    EXPECT_EQ(sfx::sound_of(Sfx::hit), sfx::weapon_contacts()[0]);
}

TEST(Sfx, sounds_end_without_a_click) {
    for (std::size_t i = 0; i < words<Sfx>.size(); ++i)
        EXPECT_LT(std::abs(sfx::sound_of(static_cast<Sfx>(i)).samples().back()), 150) << words<Sfx>[i];
}

TEST(Sfx, background_sounds_repeat_without_a_seam) {
    for (int i = 0; i < biome_count; ++i) {
        const Sound& bed = sfx::biome_bed(static_cast<Biome>(i));
        ASSERT_TRUE(bed.loops());
        std::span<const std::int16_t> samples = bed.samples();
        ASSERT_EQ(samples.size(), 44100u);
        int steepest = 0;
        for (std::size_t k = 1; k < samples.size(); ++k)
            steepest = std::max(steepest, std::abs(samples[k] - samples[k - 1]));
        EXPECT_LE(std::abs(samples.front() - samples.back()), steepest) << i;
    }
}

TEST(Sfx, the_strike_is_the_loudest_part_of_a_storm) {
    for (std::size_t dragon : {0u, 1u})
        for (auto impacts : {sfx::storm_impacts(), sfx::storm_triple_impacts()}) {
            const Sound& impact = impacts[dragon];
            float onset = peak(impact, 0, 0.2), tail = peak(impact, 0.2, 0.8);
            EXPECT_EQ(onset, peak(impact));
            EXPECT_LT(onset, 1);
            EXPECT_GT(onset, peak(sfx::storm_charges()[dragon]));
            EXPECT_GT(tail, 0.01f);
            EXPECT_LT(tail, onset);
        }
}
