#include "screens/guild/battle_sound.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace qf;

// The loudness of these seconds, in decibels relative to full scale. No sample may be beyond full scale.
static double loudness(Audio& audio, BattleSound& sound, GuildBattle& battle, int seconds) {
    double power = 0, count = 0;
    for (int i = 0; i < 30 * seconds; ++i) {
        battle.step({battle.hero_position(1).x < -19 ? 1 : 0, 0}, true);
        sound.step(battle);
        for (const float sample : audio.mix(GuildBattle::step_s)) {
            EXPECT_LE(std::abs(sample), 1);
            power += sample * sample, ++count;
        }
    }
    return 10 * std::log10(power / count + 1e-12);
}

TEST(BattleSound, gets_louder_during_the_fight) {
    Audio audio(Audio::Output::offline);
    GuildBattle battle;
    BattleSound sound(audio);
    const double setting_out = loudness(audio, sound, battle, 3), meeting = loudness(audio, sound, battle, 3),
                 fighting = loudness(audio, sound, battle, 3);
    RecordProperty("decibels", fmt::format("{:.1f} {:.1f} {:.1f}", setting_out, meeting, fighting));
    EXPECT_GT(fighting, setting_out + 3);
    EXPECT_GT(fighting, meeting);
}
