#include "view/sound/stage_sound.hpp"
#include "game/stage/happenings.hpp"

#include "game/world/surfaces.hpp"
#include "view/kit/private_sound.hpp"

#include <gtest/gtest.h>

#include <algorithm>

using namespace qf;

TEST(StageSound, plays_the_stages_sounds_at_their_places) {
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage);
    stage.tell(PlaySfx{Sfx::bolt, {3, 4}, -10});
    stage.tell(Footstep{{5, 6}, {1, 0}, true});
    stage.tell(PlayMeteorImpact{{7, 8}, 2});
    stage.tell(ElementReactions{{{.at = {9, 9}}, {.at = {17, 9}}}});  // two clouds of steam, one hiss
    stage.tell(PrivateSound{{Sfx::coin, {10, 11}, -12}});
    stage.tell(PlayUi{Sfx::capture, -14});  // not in the world

    struct {
        const Sound& sound;
        Vec2 place;
        float db;
    } expected[] = {
        {sfx::sound_of(Sfx::bolt), {3, 4}, -10},   {sfx::sound_of(Sfx::step_stone), {5, 6}, -25},
        {sfx::meteor_impacts()[1], {7, 8}, -10},   {sfx::sound_of(Sfx::steam_hisses), {9, 9}, -9},
        {sfx::sound_of(Sfx::coin), {10, 11}, -12},
    };
    std::size_t next = 0;
    for (const auto& [played, place, db] : expected) {
        const auto& channel = sound.voices().channels()[next++];
        EXPECT_EQ(channel.voice.sound(), played);
        EXPECT_EQ(channel.place, place);
        EXPECT_EQ(channel.db, db);
    }
    EXPECT_FALSE(sound.voices().channels()[next].voice.playing());
}

TEST(StageSound, sounds_for_another_hunter_are_not_played) {
    constexpr BodyId own = 3, other = 4, everybody = 0;
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage, own);
    for (const auto& [who, heard] : {std::pair(other, false), {own, true}, {everybody, true}}) {
        stage.tell(PlayUi{Sfx::capture, -8, who});
        EXPECT_EQ(std::ranges::max(audio.mix(0.1)) > 0, heard) << who;
        audio.mix(5);  // it has faded
    }
}

// Many blows of one step come one after the other, but every one of them sounds.
TEST(StageSound, every_hit_is_played) {
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage, 0, 16);
    for (int i = 0; i < 6; ++i) stage.tell(PlaySfx{Sfx::hit, {static_cast<float>(i), 0}, -12});
    auto heard = [&] {
        return std::ranges::count_if(sound.voices().channels(),
                                     [](const auto& one) { return one.voice.playing(); });
    };
    EXPECT_EQ(heard(), 1);
    for (int i = 0; i < 5; ++i) sound.step();
    EXPECT_EQ(heard(), 6);
}

TEST(StageSound, the_crackle_of_a_dragon_ends_with_its_warning) {
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage);
    auto loudest = [&] {
        sound.step();
        audio.mix(0.02);  // sounds that began before
        return std::ranges::max(audio.mix(0.1));
    };
    Warning warning(
        stage.telegraphs,
        {.ground = Footprint::circle({0, 0}, 50), .duration = 0.92f, .storm = StormBreath{.by = 7}});
    warning.sync(Footprint::circle({0, 0}, 50), 0.4f);
    EXPECT_GT(loudest(), 0.001f);
    warning.clear();
    EXPECT_EQ(loudest(), 0);
}

TEST(StageSound, a_bell_tolls_only_for_great_ones) {
    constexpr BodyId hunter = 3;
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage, hunter);
    for (const auto& [who, tolls] : {std::pair(hunter, false), {BodyId(0), true}}) {
        stage.tell(ScreenFlash{{}, 0.7f, who});
        for (int i = 0; i < 60; ++i) sound.step();
        EXPECT_EQ(std::ranges::max(audio.mix(0.5)) > 0, tolls) << who;
    }
}

TEST(StageSound, fire_is_heard_nearby_while_it_burns) {
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage);
    auto loudest_after = [&](int steps) {
        for (int i = 0; i < steps; ++i) sound.step();
        audio.mix(0.1);  // sounds that began before
        return std::ranges::max(audio.mix(0.5));
    };
    EXPECT_EQ(loudest_after(1), 0);
    ElementalSurfaces& ground = stage.show<ElementalSurfaces>();
    ground = {.revision = 1, .cells = {{.at = {40, 0}, .kind = SurfaceKind::flame, .strength = 1}}};
    const float little = loudest_after(60);
    EXPECT_GT(little, 0);
    ground.revision = 2;
    ground.cells.resize(100, ground.cells[0]);
    EXPECT_GT(loudest_after(60), 2 * little);
    stage.hide<ElementalSurfaces>();
    EXPECT_EQ(loudest_after(60), 0);
}
