/*
 * Draws a generated world offscreen and then questions the scenery about its lamps and about what
 * hides a hunter. Both tests need an OpenGL context before the renderer exists, and skip
 * themselves where there is none. The fixed seed gives them the same land on each run.
 */
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <gtest/gtest.h>

#include <algorithm>

namespace qf {

TEST(SceneryViewTest, a_removed_mushroom_gives_no_light) {
    Offscreen offscreen;
    if (!offscreen) GTEST_SKIP() << "no OpenGL here";
    Renderer renderer;
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 7});
    streamer.boot_now();
    const std::vector<Prop>& props = streamer.world().chunk({0, 0})->dressing.props;
    const auto mushroom = std::ranges::find(props, PropKind::glowshroom, &Prop::kind);
    ASSERT_NE(mushroom, props.end());
    WorldView view(streamer.world());
    // Draws a new frame before it looks at the lamps, so the second call speaks of the world after
    // the impact. The camera stands on the mushroom to keep it in view.
    const auto shines = [&] {
        Canvas& canvas = renderer.begin({.window = {640, 360}});
        view.draw(canvas, Camera{mushroom->foot, 1, canvas.size(), canvas.window_scale()});
        renderer.end();
        return std::ranges::any_of(view.scenery().lamps(), [&](const Lamp& lamp) {
            return glm::distance(lamp.place, mushroom->foot) < 5;
        });
    };
    EXPECT_TRUE(shines());
    streamer.world().apply_meteor_impact({mushroom->foot, 40});
    EXPECT_FALSE(shines());
}

// A neighbour's roof may reach over the room, but isn't drawn there.
TEST(SceneryViewTest, nothing_hides_hunters_in_an_open_room) {
    Offscreen offscreen;
    if (!offscreen) GTEST_SKIP() << "no OpenGL here";
    Renderer renderer;
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 7});
    streamer.boot_now();
    const std::vector<HousePlan>& houses = streamer.world().chunk({0, 0})->houses;
    // Without a house the loop below would check nothing and still pass.
    ASSERT_FALSE(houses.empty());
    WorldView view(streamer.world());
    for (const HousePlan& house : houses) {
        Canvas& canvas = renderer.begin({.window = {640, 360}});
        view.draw(canvas, Camera{house.front.place, 1, canvas.size(), canvas.window_scale()});
        renderer.end();
        view.scenery().open(&house);
        const Rect& floor = house.bounds;
        // Samples the floor every 8 pixels, starting 1 pixel inside, so that points on the left
        // and top edges don't count.
        for (float x = floor.pos.x + 1; x < floor.end().x; x += 8)
            for (float y = floor.pos.y + 1; y < floor.end().y; y += 8)
                EXPECT_FALSE(view.scenery().hides({x, y})) << x << " " << y;
    }
}

}
