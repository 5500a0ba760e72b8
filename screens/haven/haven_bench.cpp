#include "screens/haven/haven_bench.hpp"

#include "engine/app/step_clock.hpp"
#include "engine/base/memory.hpp"
#include "engine/canvas/offscreen.hpp"
#include "game/settings/settings.hpp"

// The scene `haven`: the courtyard with the last hunter played, or with a new one of that `--class`. `--page
// Forge` presses that button; `--dawn` shows the morning.
namespace qf {

namespace {

using bench::HavenAlone;

std::unique_ptr<Screen> open_haven(Devices& devices, const Arguments& given) {
    settings().display.haven_at_dawn = given.has("dawn");
    auto haven = std::make_unique<HavenAlone>(devices, given, HavenScreen::Mode::home);
    if (given.has("page")) haven->press(given.option("page"));
    return haven;
}

const bench::ScreenMaker haven{"haven", open_haven};

// The most memory that the title uses, pictures included, while a player with a hunter watches every round in
// the ring. Frames that load pictures need more for a moment, which isn't counted.
double look_at_title() {
    constexpr int watched_s = 80, frames_a_second = 4;
    constexpr double frame_s = 1.0 / frames_a_second;
    const Arguments none{{}};
    bench::BenchDevices devices(none);
    {
        Session session;
        bench::log_in_bench_hunter(session, none);
        session.leave_character();
    }
    Offscreen offscreen;
    Renderer renderer;
    HavenAlone title(*devices, none, HavenScreen::Mode::title);
    double most = 0, before = 0;
    for (int frame = 0; frame < watched_s * frames_a_second; ++frame) {
        for (int i = 0; i < 60 / frames_a_second; ++i) title.fixed_step(step_seconds);
        title.frame_step({.real_seconds = frame_s, .seconds = frame_s});
        title.draw(renderer.begin({}));
        renderer.end();
        renderer.read();
        const double now = memory_in_use_mib();
        most = std::max(most, std::min(now, std::exchange(before, now)));
    }
    return most;
}

const bench::Measure title_memory{"title_memory", "MiB", 150, look_at_title};

}

}
