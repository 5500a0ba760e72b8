#include "screens/haven/haven_bench.hpp"

#include "engine/app/step_clock.hpp"
#include "engine/base/memory.hpp"
#include "engine/canvas/offscreen.hpp"
#include "game/settings/settings.hpp"

// The scene `haven`: the courtyard and whoever played last, or a new hunter of a `--class`. `--page Forge`
// presses that button; `--dawn` shows the morning.
namespace qf {

namespace {

using bench::HavenAlone;

std::unique_ptr<Screen> open_haven(Devices& devices, const bench::Arguments& given) {
    settings().display.haven_dawn_preview = given.has("dawn");
    auto haven = std::make_unique<HavenAlone>(devices, given, HavenScreen::Mode::home);
    if (given.has("page")) haven->press(given.option("page"));
    return haven;
}

const bench::ScreenMaker haven{"haven", open_haven};

// Pictures and all, once somebody has looked at it for a while.
double look_at_title() {
    const bench::Arguments none{{}};
    bench::BenchDevices devices(none);
    Offscreen offscreen;
    Renderer renderer;
    HavenAlone title(*devices, none, HavenScreen::Mode::title);
    for (int frames = 0; frames < 60; ++frames) {
        title.frame_step({.real_seconds = step_seconds, .seconds = step_seconds});
        title.draw(renderer.begin({}));
        renderer.end();
        renderer.read();
    }
    return memory_in_use_mib();
}

const bench::Measure memory{"title_memory", "MiB", 150, look_at_title};

}

}
