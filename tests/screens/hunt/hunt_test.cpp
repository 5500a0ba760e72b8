#include "screens/hunt/hunt.hpp"

#include "engine/app/display.hpp"
#include "engine/app/screen_loop.hpp"
#include "engine/audio/audio.hpp"
#include "game/skills/class_tree.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

class HuntScreenTest : public testing::Test {
protected:
    HuntScreenTest() {
        const auto skills = class_tree("core.class.reaver").starter_loadout();
        session.create_hunter("Mira", {"core.class.reaver", {skills.begin(), skills.end()}, {}});
        loop.open({"hunt", {}});
        while (!hunt().play()) loop.frame();
        input.push({.kind = InputEvent::Kind::mouse_move, .place = {320, 180}});
    }
    HuntScreen& hunt() { return static_cast<HuntScreen&>(loop.screen()); }
    void run(double seconds, double fps = 60) {
        for (int i = 0; i < seconds * fps; ++i) loop.frame(1 / fps);
    }

    TestFolder folder;
    Input input;
    Audio audio{Audio::Output::none};
    Jobs jobs;
    Display display;
    Devices devices{input, audio, jobs, display};
    Session session;
    KeyBindings keys{input.actions};
    ScreenLoop loop{devices, [this](const Next&) {
                        return std::make_unique<HuntScreen>(devices, session, keys, HuntPlan{.seed = 1});
                    }};
};

// Whatever the screen's rate: the view glides with the hunter, who stands still on it.
TEST_F(HuntScreenTest, TheViewMovesEvenlyAtAnyFrameRate) {
    const float speed = hunt().hunt().player().stats.move_speed;
    for (double fps : {37.0, 60.0, 144.0}) {
        input.actions.press(fps == 60 ? "move_left" : "move_right");
        run(0.5, fps);
        const Vec2 seen_at = hunt().play()->hunter_on_canvas();
        const float nominal = speed / static_cast<float>(fps);
        const float pixel = 1 / hunt().play()->camera().zoom;  // the view keeps to whole ones
        for (int i = 0; i < 20; ++i) {
            const float before = hunt().play()->camera().center.x;
            loop.frame(1 / fps);
            EXPECT_NEAR(std::abs(hunt().play()->camera().center.x - before), nominal, pixel) << fps;
            EXPECT_NEAR(hunt().play()->hunter_on_canvas().x, seen_at.x, 1) << fps;
        }
        input.actions.release_all();
        run(0.1, fps);
    }
}

TEST_F(HuntScreenTest, ABlowHoldsTimeBackForAMomentOfTheClock) {
    hunt().hunt().stage().tell(Hitstop{0.15f, 0.045f});
    EXPECT_FLOAT_EQ(loop.screen().time_scale(), 0.15f);
    const std::uint64_t steps = hunt().hunt().stage().step_count;
    run(0.04);
    EXPECT_LE(hunt().hunt().stage().step_count, steps + 1);
    run(0.05);
    EXPECT_FLOAT_EQ(loop.screen().time_scale(), 1);
}

TEST_F(HuntScreenTest, AHunterStandsWhenTheGamepadThatLedThemIsGone) {
    const ProtoPlayer& hunter = hunt().hunt().player();
    auto gone = [&](int pad) { input.push({.kind = InputEvent::Kind::pad_connected, .device = pad}); };
    auto walked = [&] {
        const Vec2 before = hunter.place;
        run(0.3);
        return glm::length(hunter.place - before);
    };
    input.push({.kind = InputEvent::Kind::pad_axis, .device = 3, .axis = PadAxis::left_x, .amount = 1});
    gone(4);  // another one
    EXPECT_GT(walked(), 10);
    gone(3);
    run(0.1);
    EXPECT_EQ(walked(), 0);
}

TEST_F(HuntScreenTest, AttackHeldThroughTheMenuGoesOn) {
    auto key = [&](Key code, bool pressed) {
        input.push({.kind = InputEvent::Kind::key, .pressed = pressed, .key = code});
    };
    int swings = 0;
    auto hears = hunt().hunt().stage().hear<BladeArc>([&](const BladeArc&) { ++swings; });
    input.push({.kind = InputEvent::Kind::mouse_button,
                .pressed = true,
                .button = MouseButton::left,
                .place = {320, 180}});
    run(0.5);
    EXPECT_GT(swings, 0);

    key(Key::escape, true);
    key(Key::escape, false);
    run(0.1);
    EXPECT_TRUE(hunt().play()->paused());
    swings = 0;
    run(1);
    EXPECT_EQ(swings, 0);
    key(Key::escape, true);
    key(Key::escape, false);
    run(0.5);
    EXPECT_FALSE(hunt().play()->paused());
    EXPECT_GT(swings, 0);
}

}
}
