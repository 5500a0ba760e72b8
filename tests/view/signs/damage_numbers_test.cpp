#include "view/signs/damage_numbers.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/text/lang.hpp"
#include "game/stage/happenings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(DamageNumbers, shortens_large_numbers) {
    for (auto [amount, text] : {std::pair(999.0f, "999"),
                                {1000.0f, "1k"},
                                {1049.0f, "1k"},
                                {1050.0f, "1.1k"},
                                {1549.6f, "1.6k"},
                                {12345.0f, "12.3k"},
                                {999950.0f, "1000k"}})
        EXPECT_EQ(abbreviated(amount), text);
}

// The host of a hunt may send any amount.
TEST(DamageNumbers, has_a_picture_for_every_character) {
    Offscreen offscreen;
    Renderer renderer;
    auto inked = [&](float amount) {
        Stage stage;
        DamageNumbers numbers(stage);
        Canvas& canvas = renderer.begin({.window = {640, 360}, .canvas = {640, 360}}, Color(0, 0, 0));
        numbers.set_camera({{0, 0}, 0.8f});
        stage.tell(DamageNumber{{0, 0}, amount, Color()});
        numbers.draw(canvas);
        renderer.end();
        const Pixels seen = renderer.read();
        return std::ssize(seen.rgba) - std::ranges::count(seen.rgba, 0);
    };
    EXPECT_GT(inked(-5), inked(5));
}

// Six are stacked, and after a pause the next stack begins.
TEST(DamageNumbers, stacks_simultaneous_numbers) {
    Stage stage;
    DamageNumbers numbers(stage);
    for (int i = 0; i < 7; ++i) stage.tell(DamageNumber{{0, 0}, 5, Color()});
    for (std::size_t i = 0; i < 7; ++i)
        EXPECT_EQ(numbers.labels()[i].stagger, 9 * static_cast<float>(i % 6)) << i;
    numbers.step(0.2f);
    stage.tell(DamageNumber{{0, 0}, 5, Color()});
    EXPECT_EQ(numbers.labels()[7].stagger, 0);
}

// The loot of a great one is picked up thing by thing, and each has its words.
TEST(DamageNumbers, texts_never_overlap) {
    Stage stage;
    DamageNumbers words(stage);
    for (const char* key : {"msg_victory_leg", "msg_snare", "msg_crit"}) {
        stage.tell(FloatingText{{0, 0}, key, Color()});
        words.step(0.25f);
    }
    for (int step = 0; step < 4; ++step, words.step(0.05f))
        for (std::size_t i = 1; i < 3; ++i) {
            const auto &below = words.labels()[i - 1], &above = words.labels()[i];
            EXPECT_GE(above.stagger + above.risen(), below.stagger + below.risen() + 13);
        }
    words.step(2.5f);
    EXPECT_LT(words.labels()[0].age, words.labels()[0].life) << "it is long, and must be readable";
}

TEST(DamageNumbers, leave_out_texts_for_other_players) {
    Stage stage;
    DamageNumbers words(stage, 1);
    stage.tell(FloatingText{{0, 0}, "msg_snare", {}, {}, 2});
    EXPECT_EQ(words.labels()[0].text, "");
    stage.tell(FloatingText{{0, 0}, "msg_stone", {}, {}, 1});
    EXPECT_EQ(words.labels()[0].text, lang::t("msg_stone"));
}

TEST(DamageNumbers, shows_repeated_texts_once) {
    Stage stage;
    DamageNumbers words(stage);
    auto shown = [&] {
        std::vector<std::string> all;
        for (const auto& label : words.labels())
            if (!label.text.empty() && label.age < label.life) all.push_back(label.text);
        return all;
    };
    for (int purse : {5, 7, 30}) {
        stage.tell(GoldArrived{{0, 0}, purse});
        stage.tell(FloatingText{{20, 0}, "msg_crit", Color()});
        words.step(0.1f);
    }
    EXPECT_EQ(shown(), (std::vector{lang::t("msg_gold", {42}), std::string(lang::t("msg_crit"))}));
    words.step(1);
    stage.tell(GoldArrived{{0, 0}, 3});
    EXPECT_EQ(shown(), std::vector{lang::t("msg_gold", {3})});
}

TEST(DamageNumbers, shows_healing_and_skills_as_text) {
    Stage stage;
    DamageNumbers words(stage);
    stage.tell(HealNumber{{0, 0}, 12});
    stage.tell(SkillName{{0, 0}, "rv_blood_howl", Color()});
    stage.tell(SkillName{{0, 0}, "rv_colossus", Color()});  // takes another form, which has a name
    EXPECT_EQ(words.labels()[0].text, "+12 HP");
    EXPECT_EQ(words.labels()[1].text, "BLOOD HOWL");
    EXPECT_EQ(words.labels()[2].text, "Colossus");
}

// Numbers of a brawl around the hunter begin beside them, their own ones over their head.
TEST(DamageNumbers, never_covers_the_hunter) {
    Stage stage;
    DamageNumbers numbers(stage);
    numbers.set_camera({{0, 0}, 1}, Vec2(0, 0));
    stage.tell(DamageNumber{{7, -18}, 32, Color()});
    stage.tell(DamageNumber{{0, -20}, 15, Color()});
    EXPECT_GT(numbers.labels()[0].aside, 11);
    EXPECT_EQ(numbers.labels()[1].aside, 0);
}

TEST(DamageNumbers, ignores_distant_fights) {
    Stage stage;
    DamageNumbers numbers(stage);
    for (int i = 0; i < 20; ++i) stage.tell(DamageNumber{{5000, 0}, 5, Color()});
    stage.tell(DamageNumber{{0, 0}, 7, Color()});
    EXPECT_EQ(numbers.labels()[0].text, "7");
    EXPECT_EQ(numbers.labels()[0].stagger, 0);
    EXPECT_FALSE(numbers.labels()[0].minor);
}

TEST(DamageNumbers, shows_fewer_at_a_lower_quality) {
    Stage stage;
    DamageNumbers numbers(stage);
    numbers.quality = {0};
    for (int i = 0; i < 17; ++i) stage.tell(DamageNumber{{0, 0}, static_cast<float>(i), Color()});
    EXPECT_EQ(numbers.labels()[0].text, "16");
    EXPECT_TRUE(numbers.labels()[16].text.empty());
}

}
}
