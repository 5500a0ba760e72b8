#include "view/kit/apply_settings.hpp"
#include "game/settings/display.hpp"
#include "game/settings/key_bindings.hpp"

#include <gtest/gtest.h>

namespace qf {

struct Desk : Display {
    Mode now = Mode::window;
    Rect window{{0, 0}, {1280, 720}};
    Rect screen{{0, 40}, {2560, 1400}};
    bool synced = true, fills_screen = true;

    bool has_window() const override { return true; }
    Vec2i size() const override { return 2 * desktop_size(); }  // a screen with fine pixels
    Vec2i desktop_size() const override { return Vec2i(window.size); }
    Mode mode() const override { return now; }
    bool has_full_screen() const override { return fills_screen; }
    void set_full_screen(bool full) override { now = full ? Mode::full_screen : Mode::window; }
    Rect usable_area() const override { return screen; }
    void place(Rect rect) override { window = rect; }
    void fill_desktop() override { now = Mode::maximized; }
    bool vsync() const override { return synced; }
    void set_vsync(bool on) override { synced = on; }
};

TEST(WindowSettings, a_window_gets_its_size_at_the_start_and_after_full_screen) {
    Desk desk;
    DisplaySettings& display = settings().display;
    display::apply_saved(desk);
    const Rect fitted{{320, 200}, {1920, 1080}};
    EXPECT_EQ(desk.window, fitted);

    const Rect moved{{5, 5}, {1280, 720}};
    desk.window = moved;
    display::apply_saved(desk);
    EXPECT_EQ(desk.window, moved) << "the player has put it there";
    desk.now = Display::Mode::maximized;
    display::cycle_scale();
    display::apply_saved(desk);
    EXPECT_EQ(desk.now, Display::Mode::maximized);
    EXPECT_TRUE(desk.integer_scale);

    display.mode = WindowMode::fullscreen;
    display::apply_saved(desk);
    EXPECT_EQ(desk.now, Display::Mode::full_screen);
    display.mode = WindowMode::windowed;
    display::apply_saved(desk);
    EXPECT_EQ(desk.now, Display::Mode::window);
    EXPECT_EQ(desk.window, fitted);
}

TEST(WindowSettings, a_small_screen_is_filled_at_the_start_and_after_full_screen) {
    Desk desk;
    desk.screen = {{0, 0}, {1366, 728}};
    display::apply_saved(desk);
    EXPECT_EQ(desk.now, Display::Mode::maximized);
    display::cycle_mode(desk);
    EXPECT_EQ(desk.now, Display::Mode::full_screen);
    display::cycle_mode(desk);
    EXPECT_EQ(desk.now, Display::Mode::maximized);
}

TEST(WindowSettings, a_phone_without_full_screen_stays_a_window) {
    Desk phone;
    phone.fills_screen = false;
    display::cycle_mode(phone);
    EXPECT_EQ(settings().display.mode, WindowMode::windowed);
    EXPECT_EQ(phone.now, Display::Mode::window);
}

TEST(WindowSettings, full_screen_has_two_keys) {
    Actions actions;
    const KeyBindings keys(actions);
    struct Case {
        InputEvent event;
        bool asks;
    };
    for (const Case& one : {Case{{.pressed = true, .key = Key::f11}, true},
                            {{.key = Key::f11}, false},
                            {{.pressed = true, .repeat = true, .key = Key::f11}, false},
                            {{.pressed = true, .key = Key::enter, .alt = true}, true},
                            {{.pressed = true, .key = Key::enter}, false}})
        EXPECT_EQ(display::asks_for_full_screen(one.event, actions), one.asks);
}

TEST(WindowSettings, frame_pacing_depends_on_the_setting) {
    Desk desk;
    struct Case {
        FramePacing pacing;
        int cap;
        bool synced;
    };
    for (const Case& one : {Case{FramePacing::unlimited, 0, false},
                            {FramePacing::vsync, 0, true},
                            {FramePacing::fps_120, 120, false},
                            {FramePacing::unlimited, 0, false}}) {
        settings().display.frame_pacing = one.pacing;
        display::apply_frame_pacing(desk);
        EXPECT_EQ(desk.frame_cap, one.cap);
        EXPECT_EQ(desk.synced, one.synced);
    }
}

}
