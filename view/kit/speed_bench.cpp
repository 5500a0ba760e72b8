/*
 * Hands the bench two measures of the "controls" screen: opening it, which takes in its first
 * frame step, and recording its drawing.
 */
#include "engine/app/control_screen.hpp"
#include "engine/app/screen_maker.hpp"
#include "engine/canvas/offscreen.hpp"

// What a screen full of controls costs.
namespace qf {

namespace {

struct FullScreen {
    Arguments none{std::span<const std::string>()};
    bench::BenchDevices devices{none};
    const bench::ScreenMaker& maker = *bench::screen_maker("controls");

    std::unique_ptr<Screen> open() {
        auto screen = maker.make(*devices, none);
        screen->frame_step({});
        return screen;
    }
};

double open_screen() {
    FullScreen full;
    // The devices exist before timing starts. The screen is dropped inside the lambda, so its
    // destruction counts too.
    return bench::milliseconds([&] { full.open(); });
}

double draw_screen() {
    Offscreen offscreen;
    // Declared before the screen, so that the devices outlive it.
    FullScreen full;
    auto screen = full.open();
    return bench::recording_milliseconds([&](Canvas& canvas) { screen->draw(canvas); });
}

const bench::Measure opening{"controls_open_a_full_screen", "ms", 3, open_screen};
const bench::Measure drawing{"controls_draw_a_full_screen", "ms", 0.5, draw_screen};

}

}
