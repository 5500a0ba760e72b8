#include "engine/canvas/gpu.hpp"
#include "engine/canvas/scene.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <cstdio>

// A house that is looked into, and a hunter who stands behind something:
//
//     workbench shot indoors --seed 7 --at 20,32 --zoom 1.2
//     workbench shot behind --seed 7 --at 13,34 --zoom 1.2
namespace qf {

namespace {

struct Hunt {
    Jobs jobs;
    WorldStreamer streamer;
    WorldView view;
    Camera camera;

    Hunt(const Canvas& canvas, const bench::Arguments& given)
        : streamer(jobs, {.forced_seed = given.seed()}), view((streamer.boot_now(), streamer.world())) {
        Vec2 at{0, 0};  // in tiles
        std::sscanf(given.option("at", "20,32").c_str(), "%f,%f", &at.x, &at.y);
        camera = {at * static_cast<float>(tile_size), static_cast<float>(given.number("zoom", 1.2)),
                  canvas.size(), canvas.window_scale()};
    }
    void draw(Canvas& canvas) {
        canvas.view({camera.to_canvas(), 0, Color(1, 1, 1, 1), {0.53f, 0.49f}, {}});
        view.draw(canvas, camera);
    }
};

const bench::Scene indoors{
    "indoors", [](Canvas& canvas, const bench::Arguments& given) {
        Hunt hunt(canvas, given);
        const HousePlan* nearest = nullptr;
        for (const auto& chunk : hunt.streamer.world().chunks())
            for (const HousePlan& house : chunk->houses)
                if (!nearest || glm::distance(house.front.place, hunt.camera.center) <
                                    glm::distance(nearest->front.place, hunt.camera.center))
                    nearest = &house;
        hunt.view.scenery().open(nearest);
        hunt.draw(canvas);
    }};

const bench::Scene behind{"behind", [](Canvas& canvas, const bench::Arguments& given) {
                              Hunt hunt(canvas, given);
                              hunt.view.scenery().program().show_hunter(hunt.camera.center);
                              hunt.draw(canvas);
                          }};

double dress_chunks() {
    QfHuntWorld land(1);
    std::optional<WorldWindow> around = land.window({-1, -1}, {1, 1});
    return bench::milliseconds([&] { dress(*around, {0, 0}, true); });
}

const bench::Measure dressing{"world_dress_a_chunk", "ms", 3, dress_chunks};

}

}
