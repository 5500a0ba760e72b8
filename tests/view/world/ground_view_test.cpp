#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <gtest/gtest.h>

namespace qf {

static Pixels seen_at(Renderer& renderer, WorldView& view, Vec2 place, float zoom) {
    Canvas& canvas = renderer.begin({.window = {640, 360}});
    Camera camera{place, zoom, canvas.size(), canvas.window_scale()};
    view.draw(canvas, camera);
    renderer.end();
    return renderer.read();
}

static int differing(const Pixels& one, const Pixels& other) {
    int count = 0;
    for (std::size_t i = 0; i < one.rgba.size(); ++i) count += std::abs(one.rgba[i] - other.rgba[i]) > 2;
    return count;
}

// Cached cells of the ground wrap around and replace one another.
TEST(GroundViewTest, cached_ground_looks_like_newly_painted_ground) {
    Offscreen offscreen;
    if (!offscreen) GTEST_SKIP() << "no OpenGL here";
    Renderer renderer;
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 7});
    streamer.boot_now();
    WorldView walked(streamer.world()), fresh(streamer.world());
    seen_at(renderer, walked, {-900, -700}, 0.3f);
    for (Vec2 place : {Vec2(1500, 0), Vec2(1500, 1300), Vec2(-300, 900), Vec2(-1000, -64)})
        seen_at(renderer, walked, place, 0.8f);
    Pixels kept = seen_at(renderer, walked, {120, 240}, 0.8f),
           anew = seen_at(renderer, fresh, {120, 240}, 0.8f);
    EXPECT_EQ(differing(kept, anew), 0);
    EXPECT_GT(differing(kept, seen_at(renderer, fresh, {140, 240}, 0.8f)), 1000);
}

}
