#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/scene.hpp"
#include "game/land/generated_world.hpp"
#include "view/world/places_bench.hpp"

// The inside of a house, a hunter who stands behind something, rooks, a keep that was won, the arena of a
// great one:
//
//     workbench shot indoors --seed 7 --at 20,32 --zoom 1.2
//     workbench shot behind --seed 7 --at 33,30 --zoom 1.2
//     workbench shot rooks --seed 7 --at 102,35 --zoom 1.2 --time 0.7     (after they flew up)
//     workbench shot open_keep --seed 7 --at 160,32 --zoom 0.4
//     workbench shot arena --seed 7 --in eclipse_cliffs --zoom 0.8
namespace qf {

namespace {

struct SceneryLookout : bench::Lookout {
    SceneryLookout(const Canvas& canvas, const Arguments& given)
        : SceneryLookout(canvas, given, bench::wanted_place(given, tile_corner({20, 32}))) {}
    SceneryLookout(const Canvas& canvas, const Arguments& given, Vec2 place)
        : Lookout(canvas, given, place, 1.2) {}
};

void draw_indoors(Canvas& canvas, const Arguments& given) {
    SceneryLookout hunt(canvas, given);
    hunt.view.scenery().open(bench::nearest_house(hunt.streamer.world(), hunt.camera.center));
    hunt.draw(canvas);
}

void draw_behind(Canvas& canvas, const Arguments& given) {
    SceneryLookout hunt(canvas, given);
    hunt.view.scenery().program().keep_in_sight(std::array{StandingProgram::InSight{hunt.camera.center}});
    const GrassMotion::Walker hunter{1, hunt.camera.center};  // presses the grass down, too
    hunt.view.step(0, hunter);
    hunt.view.grass().offer(hunter.id, hunter.place, 33, 1);
    hunt.view.step(0, hunter);
    hunt.draw(canvas);
}

void draw_rooks(Canvas& canvas, const Arguments& given) {
    SceneryLookout hunt(canvas, given);
    hunt.view.rooks().startle(hunt.camera.center);
    hunt.view.step(static_cast<float>(given.number("time", 0.7)), std::nullopt);
    hunt.draw(canvas);
}

void draw_open_keep(Canvas& canvas, const Arguments& given) {
    SceneryLookout hunt(canvas, given);
    hunt.streamer.world().set_guarded_entrance_open(duduzivor_gate, true);
    hunt.draw(canvas);
}

void draw_arena_of(Canvas& canvas, const Arguments& given) {
    std::string wanted = "core.biome." + given.option("in", "eclipse_cliffs");
    auto routes = GeneratedWorld(given.seed()).window({0, 0}, {0, 0}).value_or(WorldWindow{}).regional_routes;
    for (auto [biome, route] : routes)
        if (words<Biome>[static_cast<std::size_t>(biome)] == wanted)
            SceneryLookout(canvas, given,
                           tile_center(first_tile({route[0], route[1]}) + Vec2i{route[2], route[3]}))
                .draw(canvas);
}

const bench::Scene indoors{"indoors", draw_indoors};
const bench::Scene behind{"behind", draw_behind};
const bench::Scene rooks{"rooks", draw_rooks};
const bench::Scene arena{"arena", draw_arena_of};
const bench::Scene open_keep{"open_keep", draw_open_keep};

double dress_chunks() {
    GeneratedWorld land(1);
    std::optional<WorldWindow> around = land.window({-1, -1}, {1, 1});
    return bench::milliseconds([&] { dress(*around, {0, 0}, true); });
}

// Measures the frame in which a chunk comes into view. The keep has the most to build.
double show_keep() {
    Offscreen offscreen;
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 1});
    streamer.boot_now();
    WorldView view(streamer.world());
    constexpr Vec2i keep{2, 0};
    Camera camera{Vec2(keep * chunk_size) + Vec2(512), 0.8f};
    return bench::recording_milliseconds([&](Canvas& canvas) {
        streamer.world().chunk_map_changed.emit(keep);
        view.scenery().update(canvas, camera);
        view.scenery().draw(canvas, camera);
    });
}

const bench::Measure showing{"world_show_the_scenery_of_a_keep", "ms", 1, show_keep};
const bench::Measure dressing{"world_dress_a_chunk", "ms", 3, dress_chunks};

}

}
