#include "engine/canvas/scene.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <cstdio>

// The world as it lies there: workbench shot world --seed 7 --at 12,-40 --zoom 0.8
namespace qf {

namespace {

View daylight(const Camera& camera) { return {camera.to_canvas(), 0, Color(1, 1, 1, 1), {0.53f, 0.49f}, {}}; }

void draw_world(Canvas& canvas, const bench::Arguments& given) {
    Vec2 at{0, 0};  // in tiles
    std::sscanf(given.option("at", "0,0").c_str(), "%f,%f", &at.x, &at.y);
    Camera camera{at * static_cast<float>(tile_size), static_cast<float>(given.number("zoom", 0.8)), canvas.size(),
                  canvas.window_scale()};
    camera.snap();

    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = given.seed(), .boot_position = camera.center});
    streamer.boot_now();
    WorldView view(streamer.world());
    canvas.view(daylight(camera));
    view.draw(canvas, camera);
}

const bench::Scene world{"world", draw_world};

}

}
