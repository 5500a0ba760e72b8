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

}
