#include "view/sound/positional_pool.hpp"

#include <gtest/gtest.h>

#include <algorithm>

using namespace qf;
using namespace qf::sfx;

struct PositionalPoolTest : testing::Test {
    Audio audio{Audio::Output::offline};

    static long playing(const PositionalPool& pool, const Sound& sound) {
        return std::ranges::count_if(pool.channels(), [&](const auto& channel) {
            return channel.voice.playing() && channel.voice.sound() == sound;
        });
    }
};

TEST_F(PositionalPoolTest, routine_sounds_never_replace_an_impact) {
    PositionalPool pool(audio, 8);
    pool.play_storm({5, 6}, true);
    pool.play_meteor({7, 8}, 1);
    for (int i = 0; i < 24; ++i) pool.play(Sfx::hit, {0, 0});
    EXPECT_EQ(playing(pool, storm_impacts()[1]), 1);
    EXPECT_EQ(playing(pool, meteor_impacts()[0]), 1);
    EXPECT_EQ(playing(pool, weapon_contacts()[0]), 3);
    EXPECT_EQ(playing(pool, weapon_contacts()[1]), 3);
    const auto& meteor = pool.channels()[1];
    EXPECT_EQ(meteor.place, Vec2(7, 8));
    EXPECT_EQ(meteor.range, meteor_distance);
    EXPECT_EQ(meteor.db, -7);
}

TEST_F(PositionalPoolTest, impacts_replace_routine_sounds_before_older_impacts) {
    PositionalPool pool(audio, 4);
    for (int beat : {0, 2, 9}) pool.play_meteor({0, 0}, beat);
    for (std::size_t i : {0u, 1u, 2u}) EXPECT_EQ(pool.channels()[i].voice.sound(), meteor_impacts()[i]);
    EXPECT_EQ(pool.channels()[2].db, -10);

    pool.play(Sfx::swing, {0, 0});
    pool.play_storm({0, 0}, false);
    EXPECT_EQ(pool.channels()[3].voice.sound(), storm_impacts()[0]);

    pool.play(Sfx::hit, {0, 0});  // unheard, but the next contact is the other take
    EXPECT_EQ(playing(pool, weapon_contacts()[0]), 0);
    pool.play_storm({0, 0}, true, true);
    EXPECT_EQ(pool.channels()[0].voice.sound(), storm_triple_impacts()[1]);
    audio.mix(2);
    pool.play(Sfx::hit, {0, 0});
    EXPECT_EQ(playing(pool, weapon_contacts()[1]), 1);
}

TEST_F(PositionalPoolTest, inaudible_sounds_replace_nothing) {
    PositionalPool pool(audio, 1);
    pool.play(Sfx::victory, {0, 0});
    for (int i = 0; i < 3; ++i) pool.play(Sfx::hit, {0, routine_distance});
    EXPECT_EQ(playing(pool, sound_of(Sfx::victory)), 1);
    audio.listen_from({0, 400});
    pool.play(Sfx::hit, {0, routine_distance});
    EXPECT_EQ(playing(pool, sound_of(Sfx::victory)), 0);
}

TEST_F(PositionalPoolTest, impacts_are_heard_from_afar_and_never_clip) {
    struct Heard {
        float left = 0, right = 0;
    };
    auto hear = [&](auto play) {
        PositionalPool pool(audio, 1);
        play(pool);
        Heard heard;
        std::vector<float> mixed = audio.mix(1.5);
        for (std::size_t i = 0; i < mixed.size(); i += 2) {
            heard.left = std::max(heard.left, std::abs(mixed[i]));
            heard.right = std::max(heard.right, std::abs(mixed[i + 1]));
        }
        return heard;
    };
    Heard left = hear([](auto& pool) { pool.play_meteor({-116, 0}, 1); }),
          right = hear([](auto& pool) { pool.play_meteor({118, 0}, 1); });
    EXPECT_GT(left.left, left.right);
    EXPECT_GT(right.right, right.left);
    EXPECT_GT(hear([](auto& pool) { pool.play_meteor({0, 600}, 1); }).left, 0.01f);
    EXPECT_EQ(hear([](auto& pool) { pool.play(Sfx::victory, {0, 600}); }).left, 0);
    EXPECT_LT(hear([](auto& pool) { pool.play_storm({0, 0}, true, true); }).left, 1);
}
