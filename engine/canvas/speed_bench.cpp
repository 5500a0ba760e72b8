/*
 * Draws the same crowd of sprites and shapes for two measurements: the time to record and sort it,
 * and the number of draw calls it takes. The first bypasses the Renderer, while the second needs a
 * complete frame, since the calls are counted when end() draws it.
 */
#include "engine/base/rng.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"

// Measures how long it takes to record a large fight, before the graphics card draws it.
namespace qf {

namespace {

void crowd(Canvas& canvas) {
    constexpr int sprites = 5000, shapes = 2000;
    // The fixed seed repeats the same places in every run, so that results can be compared.
    Rng rng(7);
    const Picture body{.size = {24, 24}, .root = {12, 22}};  // takes as long as a painted one
    auto scope = canvas.push();
    for (int i = 0; i < sprites; ++i) {
        Vec2 place(rng.range(0.0f, 640.0f), rng.range(0.0f, 360.0f));
        // Random heights give depths out of order, which leaves real work for the sorting.
        canvas.depth(StandingDepth{}, place.y);
        canvas.sprite(body, place, {.flip = i % 2 == 0, .tint = {1.2f, 1, 1}, .custom = {1, 0.5f}});
    }
    canvas.depth(20);
    for (int i = 0; i < shapes; ++i) {
        Vec2 place(rng.range(0.0f, 640.0f), rng.range(0.0f, 360.0f));
        canvas.blend(i % 3 ? Blend::normal : Blend::add);
        if (i % 2)
            canvas.ring(place, 12, {1, 0.5f, 0.2f}, {2});
        else
            canvas.line(place, place + Vec2(20, 9), {0.4f, 0.8f, 1}, {2});
    }
}

double record_crowd() {
    // Has to exist before the recording and outlive it, as it provides the graphics context.
    Offscreen offscreen;
    return bench::recording_milliseconds(crowd);
}

double count_calls() {
    Offscreen offscreen;
    Renderer renderer;
    crowd(renderer.begin({}));
    renderer.end();
    return renderer.statistics().draw_calls;
}

const bench::Measure recording{"canvas_record_5000_sprites_2000_shapes", "ms", 3, record_crowd};
const bench::Measure calls{"canvas_draw_calls", "calls", 40, count_calls};

}

}
