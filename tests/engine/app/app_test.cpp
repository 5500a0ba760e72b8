#include "engine/app/display.hpp"
#include "engine/app/screen_loop.hpp"
#include "engine/audio/audio.hpp"
#include "engine/jobs/jobs.hpp"

#include <gtest/gtest.h>

#include <numeric>

using namespace qf;

struct Frames {
    StepClock clock;
    std::vector<double> steps;  // the real time of each
    FrameTime advance(double seconds, double scale = 1) {
        return clock.advance(seconds, scale, [this](double real) { steps.push_back(real); });
    }
    double real_time() const { return std::accumulate(steps.begin(), steps.end(), 0.0); }
};

TEST(StepClockTest, runs_60_steps_a_second_at_any_frame_rate) {
    for (double frame : {1.0 / 60, 1.0 / 144, 1.0 / 37, 0.0101}) {
        Frames frames;
        FrameTime last;
        int count = static_cast<int>(10 / frame);
        for (int i = 0; i < count; ++i) last = frames.advance(frame);
        double passed = count * frame;
        EXPECT_NEAR(static_cast<double>(frames.steps.size()) + last.share, passed * 60, 0.001) << frame;
        EXPECT_GE(last.share, 0);
        EXPECT_LT(last.share, 1);
    }
}

TEST(StepClockTest, slow_motion_takes_fewer_steps_but_passes_on_the_real_time) {
    Frames frames;
    for (int i = 0; i < 60; ++i) frames.advance(1.0 / 60, 0.1);
    EXPECT_EQ(frames.steps.size(), 6u);
    EXPECT_NEAR(frames.real_time(), 1, 1e-6);
    frames.advance(0.5, 0);
    frames.advance(1.0 / 60);
    EXPECT_EQ(frames.steps.size(), 7u);
    EXPECT_NEAR(frames.real_time(), 1.5 + 1.0 / 60, 1e-6);
}

TEST(StepClockTest, a_long_frame_does_not_pile_up_steps) {
    Frames frames;
    frames.advance(5);
    EXPECT_EQ(frames.steps.size(), 8u);
    frames.advance(1.0 / 60);
    EXPECT_LE(frames.steps.size(), 10u);
    EXPECT_NEAR(frames.real_time(), 5, 0.05);
    frames.steps.clear();
    frames.advance(0.5, 64);
    EXPECT_NEAR(static_cast<double>(frames.steps.size()), 1920, 2);
}

// Records what happens to it, and opens the second screen when the action is pressed.
struct Diary : Screen {
    std::vector<std::string>& lines;
    std::string name;
    Actions& actions;
    Diary(std::vector<std::string>& lines, std::string name, Actions& actions)
        : lines(lines), name(std::move(name)), actions(actions) {
        say("opens");
    }
    ~Diary() override { say("closes"); }
    void say(const std::string& what) { lines.push_back(name + " " + what); }
    void fixed_step(double) override {
        if (actions.just_pressed("on")) go("second", std::string("hello"));
        if (actions.just_pressed("off")) quit();
    }
    void frame_step(const FrameTime&) override {
        if (name == "second") say("frame");
    }
    void draw(Canvas&) override {}
    void leave() override { say("leaves"); }
};

TEST(ScreenLoopTest, screens_change_at_the_end_of_a_frame) {
    Input input;
    Audio audio(Audio::Output::none);
    Jobs jobs(0);
    Display display;
    Devices devices{input, audio, jobs, display};
    input.actions.add("on", std::array{Binding(Key::a)});
    input.actions.add("off", std::array{Binding(Key::b)});
    std::vector<std::string> lines;
    ScreenLoop loop(devices, [&](const Next& next) {
        if (auto* told = std::any_cast<std::string>(&next.with)) lines.push_back("told " + *told);
        return std::make_unique<Diary>(lines, next.screen, input.actions);
    });
    loop.open({"first", {}});
    input.push({.pressed = true, .key = Key::a});
    loop.frame();
    EXPECT_FALSE(input.actions.held("on")) << "a new screen starts with nothing held";
    input.push({.pressed = true, .key = Key::b});
    loop.frame();
    EXPECT_FALSE(loop.running());
    EXPECT_EQ(lines,
              (std::vector<std::string>{"first opens", "first leaves", "first closes", "told hello",
                                        "second opens", "second frame", "second leaves", "second closes"}));
}

TEST(ScreenLoopTest, a_screen_that_leaves_gets_no_more_input) {
    struct Leaving : Screen {
        int events = 0;
        void game_input(InputEvent&) override {
            ++events;
            quit();
        }
        void draw(Canvas&) override {}
    } screen;
    Input input;
    input.actions.add("on", std::array{Binding(Key::a)});
    for (int i = 0; i < 2; ++i) input.push({.pressed = true, .key = Key::b});
    input.push({.pressed = true, .key = Key::a});
    input.deliver(screen);
    EXPECT_EQ(screen.events, 1);
    EXPECT_FALSE(input.actions.held("on"));
}

TEST(DisplayTest, an_expanding_canvas_fills_a_wide_window) {
    Display display({2000, 900});
    EXPECT_EQ(display.stretch().canvas, Vec2(640, 360));
    display.expands = true;
    EXPECT_EQ(display.stretch().canvas, Vec2(800, 360));
    Display upright({900, 2000});
    upright.expands = true;
    EXPECT_EQ(upright.stretch().canvas, Vec2(640, 360));
}

TEST(DisplayTest, only_web_addresses_are_opened) {
    struct Browser : Display {
        std::vector<std::string> opened;
        bool browse(const std::string& address) override { return opened.push_back(address), true; }
    } browser;
    for (const char* address : {"file:///etc/passwd", "/usr/bin/env", "javascript:alert(1)", "https:/one",
                                "http://a b", "-h", "", "http://a\nb", " https://example.org"})
        EXPECT_FALSE(browser.open_address(address)) << address;
    EXPECT_TRUE(browser.open_address("https://example.org/a%27b?c=d&e;f"));
    EXPECT_TRUE(browser.open_address("HTTP://example.org"));
    EXPECT_EQ(browser.opened.size(), 2u);
}
