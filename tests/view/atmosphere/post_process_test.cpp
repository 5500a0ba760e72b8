#include "view/atmosphere/post_process.hpp"

#include "engine/base/clock.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/stage/happenings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

constexpr Color grey(0.4f, 0.4f, 0.4f);

// Draws thin upright stripes on a canvas of 200 x 100 pixels, and runs the pass over them.
class PostProcessTest : public testing::Test {
protected:
    void SetUp() override {
        if (!offscreen) GTEST_SKIP() << "no OpenGL here";
        post.emplace();
        post->set_lut(color_lookup([](Color colour) { return colour; }), 0);
    }
    Pixels picture() {
        Canvas& canvas = renderer.begin({{200, 100}, {200, 100}});
        canvas.rect({{0, 0}, canvas.size()}, grey);
        for (float x = 0; x < 200; x += 4) canvas.rect({{x, 0}, {1, 100}}, Color(0x000000));
        post->draw(canvas, {});
        renderer.end();
        return renderer.read();
    }
    // Between two stripes near the middle, which no vignette darkens.
    float middle() { return picture().at(102, 50).g; }
    // How many pixels of a column no longer have the colour of its stripe.
    int bent(int x) {
        const Pixels shown = picture();
        int count = 0;
        for (int y = 30; y < 70; ++y) count += shown.at(x, y).g > 0.1f;
        return count;
    }

    Offscreen offscreen;
    Renderer renderer;
    clock::Frozen now{10};
    std::optional<PostProcess> post;
};

TEST_F(PostProcessTest, the_lowest_quality_only_darkens_the_corners) {
    post->set_intensity(0.15f);
    EXPECT_GT(middle(), 0.41f);
    post->set_intensity(0.14f);
    const Pixels plain = picture();
    EXPECT_NEAR(plain.at(102, 50).g, 0.4f, 0.005f);
    EXPECT_LT(plain.at(198, 98).g, 0.3f);
}

TEST_F(PostProcessTest, a_flash_adds_light_and_fades) {
    const float before = middle();
    post->flash({}, 0.5f);
    EXPECT_NEAR(middle(), before + 0.5f, 0.01f);
    post->step(0.175f);
    EXPECT_NEAR(middle(), before + 0.25f, 0.01f);
    post->step(0.176f);
    EXPECT_EQ(middle(), before);
}

TEST_F(PostProcessTest, lower_effect_intensity_weakens_flashes) {
    auto added = [this](auto dazzle) {
        const float before = middle();
        dazzle();
        const float seen = middle() - before;
        post->step(1);
        return seen;
    };
    for (const auto& [intensity, share] : {std::pair(1.0f, 1.0f), {0.5f, 1}, {0.2f, 0.4f}, {0, 0}}) {
        post->set_intensity(intensity);
        EXPECT_NEAR(added([&] { post->flash({}, 0.5f); }), 0.5f * share, 0.01f) << intensity;
        EXPECT_NEAR(added([&] { post->pulse(1); }), 0.085f * share, 0.01f) << intensity;
    }
}

TEST_F(PostProcessTest, only_the_stronger_of_two_pulses_counts) {
    const float before = middle();
    post->pulse(1);
    const float strong = middle();
    post->pulse(0.3f);
    EXPECT_EQ(middle(), strong);
    post->step(0.2f);
    EXPECT_GT(middle(), before);
    post->step(0.051f);
    EXPECT_EQ(middle(), before);
}

TEST_F(PostProcessTest, effects_for_another_hunter_are_not_shown) {
    constexpr BodyId own = 3, other = 4, everybody = 0;
    Stage stage;
    post->connect_to(stage, own);
    const float before = middle();
    for (const auto& [who, seen] : {std::pair(other, false), {own, true}, {everybody, true}}) {
        stage.tell(ScreenPulse{1, who});
        EXPECT_EQ(middle() > before, seen) << who;
        post->step(1);
        stage.tell(ScreenFlash{{}, 0.5f, who});
        EXPECT_EQ(middle() > before, seen) << who;
        post->step(1);
    }
}

TEST_F(PostProcessTest, one_grading_blends_into_the_next) {
    const float before = middle();
    auto lighter = [](Color colour) { return Color(colour.r, colour.g + 0.2f, colour.b); };
    post->set_lut(color_lookup(lighter), 1);
    post->step(0.5f);
    EXPECT_NEAR(middle(), before + 0.1f, 0.01f);
    post->step(0.6f);
    EXPECT_NEAR(middle(), before + 0.2f, 0.01f);
}

TEST_F(PostProcessTest, a_seventh_spot_of_hot_air_replaces_the_one_that_ends_first) {
    auto burns = [&](float x, float life) { post->haze({x, 50}, 20, 3, life); };
    burns(40, 5);
    for (int i = 0; i < 5; ++i) burns(160, 9);
    now.advance(0.5);
    EXPECT_GT(bent(40), 10);
    EXPECT_EQ(bent(100), 0);
    burns(160, 9);
    now.advance(0.5);
    EXPECT_EQ(bent(40), 0);
    EXPECT_GT(bent(160), 10);
    now.advance(9);
    post->step(0);
    EXPECT_EQ(bent(160), 0);
}

TEST(GradingTest, colours_of_warnings_are_not_changed) {
    for (Color warning : {Color(0xcf062e), Color(1, 0.55f, 0.15f), Color(0xff4030)}) {
        const Color shown = graded(warning);
        EXPECT_NEAR(shown.r, warning.r, 0.01f);
        EXPECT_NEAR(shown.g, warning.g, 0.01f);
        EXPECT_NEAR(shown.b, warning.b, 0.01f);
    }
}

}
}
