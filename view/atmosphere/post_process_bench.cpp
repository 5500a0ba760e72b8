#include "engine/base/clock.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "view/atmosphere/post_process.hpp"
#include "view/world/places_bench.hpp"

// The colour grading of a hunt, with the same place ungraded on the left:
//     workbench shot grading --in gloamfen --hour 22 --quality 1
// With --pulse 1 something great has just happened, and with --fire there is hot air in the middle.
namespace qf {

namespace {

void draw_grading(Canvas& canvas, const Arguments& given) {
    bench::Lookout place(canvas, given, bench::wanted_place(given), 0.8);
    place.view.step(3, std::nullopt);
    PostProcess post;
    post.set_intensity(static_cast<float>(given.number("quality", 0.5)));
    clock::Frozen now(1);
    if (given.has("fire")) post.haze(place.camera.center, 60, 2.2f, 2);
    now.advance(1);
    post.pulse(static_cast<float>(given.number("pulse", 0)));
    place.draw(canvas);
    if (!given.has("whole")) canvas.clip({{canvas.size().x / 2, 0}, canvas.size()});
    post.draw(canvas, place.camera.to_canvas());
}

const bench::Scene grading{"grading", draw_grading};

// What the whole pass adds to a frame in a window of 1280 x 720.
double measure_pass(bool small) {
    Offscreen offscreen;
    Renderer renderer;
    PostProcess post;
    auto frame = [&](bool graded) {
        return bench::milliseconds(
            [&] {
                Canvas& canvas = renderer.begin({.at_canvas_size = small});
                if (graded) post.draw(canvas, {});
                renderer.end();
                renderer.read();
            },
            15, bench::CpuTimeOf::program);
    };
    const double plain = frame(false);
    return std::max(frame(true) - plain, 0.0);
}

const bench::Measure pass{"post_processing", "ms", 18, [] { return measure_pass(false); }};
const bench::Measure small_pass{"post_processing_enlarged", "ms", 5, [] { return measure_pass(true); }};

}

}
