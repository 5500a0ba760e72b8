#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "game/land/generated_world.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/places_bench.hpp"
#include "view/world/world_view.hpp"

#include <thread>

// What falls from the sky, over any place of the world (places_bench.cpp), and the mountains:
//
//     workbench shot weather --sky rain --in gloamfen --hour 22 --out F.png
//     workbench shot mountain --hour 12 --out F.png              the pass beside the arena of the peaks
namespace qf {

namespace {

// A place with the world around it, and its mountains.
struct Place {
    Vec2 place;
    Jobs jobs;
    WorldStreamer streamer;
    DistanceFieldBaker obstacles{jobs, streamer.world()};
    std::optional<WorldView> view;

    Place(Vec2 place, std::uint32_t seed)
        : place(place), streamer(jobs, {.forced_seed = seed, .boot_position = place}) {
        streamer.boot_now();
        view.emplace(streamer.world());
        while (!obstacles.step(place)) std::this_thread::yield();
        view->lighting().set_sdf(obstacles.field());
        view->relief().show(obstacles.field(), streamer.world());
    }
};

void draw_place(Canvas& canvas, const Arguments& given, Vec2 at) {
    Camera camera{at, static_cast<float>(given.number("zoom", 0.8)), canvas.size(), canvas.window_scale()};
    camera.snap();
    Place there(at, given.seed());
    there.view->set_effects(static_cast<float>(given.number("quality", 0.5)));
    const auto sky = std::ranges::find(words<Weather>, given.option("sky", "local"));
    if (sky == words<Weather>.end()) return;
    there.view->ambient().turn_to(
        {there.streamer.world().biome_at(at), static_cast<Weather>(sky - words<Weather>.begin())});
    for (double s = 0; s < given.number("time", 5); s += 0.05) there.view->step(0.05f, std::nullopt);
    there.view->draw(canvas, camera, day_s_at_hour(given.number("hour", 12)));
}

void draw_weather(Canvas& canvas, const Arguments& given) {
    draw_place(canvas, given, bench::wanted_place(given));
}

void draw_mountain(Canvas& canvas, const Arguments& given) {
    World world;
    world.set_header(*GeneratedWorld(given.seed()).window({0, 0}, {0, 0}));
    Vec2 saddle(0);
    if (const auto& trail = world.palecrown_trail())
        saddle = std::ranges::max(trail->points(), {}, &PalecrownTrail::Point::height).place;
    draw_place(canvas, given, bench::wanted_place(given, saddle));
}

const bench::Scene weather{"weather", draw_weather};
const bench::Scene mountain{"mountain", draw_mountain};

// --- cost ---

double show_frame(std::string_view sight, Weather sky) {
    Offscreen offscreen;
    Renderer renderer;
    Place there(bench::place_of_sight(sight, 1), 1);
    there.view->ambient().turn_to({there.streamer.world().biome_at(there.place), sky});
    for (int i = 0; i < 60; ++i) there.view->step(0.05f, std::nullopt);
    return bench::milliseconds(
        [&] {
            there.view->step(1.0f / 60, std::nullopt);
            there.view->draw(renderer.begin({.at_canvas_size = true}), {there.place, 0.8f},
                             day_s_at_hour(20));
            renderer.end();
            renderer.read();
        },
        15, bench::CpuTimeOf::program);
}

double bake_mountains() {
    Place peaks(bench::place_of_sight("palecrown_peaks", 1), 1);
    return bench::milliseconds(
        [&] { peaks.view->relief().show(peaks.obstacles.field(), peaks.streamer.world()); });
}

const bench::Measure quiet{"peaks_frame_enlarged", "ms", 45,
                           [] { return show_frame("palecrown_peaks", Weather::local); }};
const bench::Measure storm_frame{"red_storm_frame_enlarged", "ms", 60,
                                 [] { return show_frame("gloamfen", Weather::crimson); }};
const bench::Measure baking{"mountains_baked_by_a_worker", "ms", 60, bake_mountains};

}

}
