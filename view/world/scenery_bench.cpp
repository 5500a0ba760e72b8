#include "engine/canvas/gpu.hpp"
#include "engine/canvas/scene.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <cstdio>

// A house that is looked into, a hunter who stands behind something, a keep that was won:
//
//     workbench shot indoors --seed 7 --at 20,32 --zoom 1.2
//     workbench shot behind --seed 7 --at 33,30 --zoom 1.2
//     workbench shot open_keep --seed 7 --at 160,32 --zoom 0.4
namespace qf {

namespace {

struct Hunt {
    Jobs jobs;
    WorldStreamer streamer;
    WorldView view;
    Camera camera;
    float time;  // the wind's

    Hunt(const Canvas& canvas, const bench::Arguments& given)
        : streamer(jobs, {.forced_seed = given.seed()}), view((streamer.boot_now(), streamer.world())) {
        time = static_cast<float>(given.number("time", 0));
        Vec2 at{0, 0};  // in tiles
        std::sscanf(given.option("at", "20,32").c_str(), "%f,%f", &at.x, &at.y);
        camera = {at * static_cast<float>(tile_size), static_cast<float>(given.number("zoom", 1.2)),
                  canvas.size(), canvas.window_scale()};
    }
    void draw(Canvas& canvas) {
        canvas.view({camera.to_canvas(), time, Color(1, 1, 1, 1), {0.53f, 0.49f}, {}});
        view.draw(canvas, camera);
    }
};

const HousePlan* nearest_house(const ProtoWorld& world, Vec2 at) {
    const HousePlan* nearest = nullptr;
    auto far = [at](const HousePlan& house) { return glm::distance(house.front.place, at); };
    for (const auto& chunk : world.chunks())
        for (const HousePlan& house : chunk->houses)
            if (!nearest || far(house) < far(*nearest)) nearest = &house;
    return nearest;
}

void draw_indoors(Canvas& canvas, const bench::Arguments& given) {
    Hunt hunt(canvas, given);
    hunt.view.scenery().open(nearest_house(hunt.streamer.world(), hunt.camera.center));
    hunt.draw(canvas);
}

void draw_behind(Canvas& canvas, const bench::Arguments& given) {
    Hunt hunt(canvas, given);
    hunt.view.scenery().program().show_hunter(hunt.camera.center);
    hunt.draw(canvas);
}

void draw_open_keep(Canvas& canvas, const bench::Arguments& given) {
    Hunt hunt(canvas, given);
    hunt.streamer.world().set_guarded_entrance_open(duduzivor_gate, true);
    hunt.draw(canvas);
}

const bench::Scene indoors{"indoors", draw_indoors};
const bench::Scene behind{"behind", draw_behind};
const bench::Scene open_keep{"open_keep", draw_open_keep};

double dress_chunks() {
    QfHuntWorld land(1);
    std::optional<WorldWindow> around = land.window({-1, -1}, {1, 1});
    return bench::milliseconds([&] { dress(*around, {0, 0}, true); });
}

const bench::Measure dressing{"world_dress_a_chunk", "ms", 3, dress_chunks};

}

}
