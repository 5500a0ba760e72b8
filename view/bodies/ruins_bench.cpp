#include "engine/canvas/gpu.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/recording.hpp"
#include "engine/canvas/render_target.hpp"
#include "engine/canvas/scene.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"
#include "view/world/places_bench.hpp"

// A hamlet through which a giant walks: before it came (0), as the houses fall (1), in ruins (2), and while
// it is built again (3).
//     workbench shot ruins --moment 1 --after 0.6 --hour 23 --out F.png
//     workbench shot ruins --moment 3 --in town --work 20 --out F.png
namespace qf {

namespace {

// The giant walks in from the west, through the trees.
void ruin(Stage& stage, World& world, Vec2 site) {
    std::vector<Vec2i> trees;
    RuinedHousesEvent houses{.push = 1};
    for (const auto& chunk : world.chunks()) {
        for (const HousePlan& house : chunk->houses)
            if (glm::distance(house.front.place, site) < 220) houses.points.push_back(house.front.place);
        for (const Prop& prop : chunk->dressing.props)
            if (is_fragile(prop) && std::abs(prop.foot.y - site.y - 60) < 60 &&
                std::abs(prop.foot.x - site.x) < 300)
                trees.push_back(tile_of(prop.foot));
    }
    for (Vec2 place : houses.points) world.apply_house_ruin(house_key(place));
    world.sync_trampled(trees);
    stage.tell(houses);
    TrampledEvent fallen{.push = 1};
    for (Vec2i tile : trees) fallen.tiles.emplace_back(tile);
    stage.tell(fallen);
}

void draw_ruins(Canvas& canvas, const Arguments& given) {
    const int moment = static_cast<int>(given.number("moment", 1));
    const Vec2 site = bench::place_of_sight(given.option("in", "hamlet"), given.seed());
    const double day_s = day_s_at_hour(given.number("hour", 12));
    Camera camera{site, static_cast<float>(given.number("zoom", 0.8)), canvas.size(), canvas.window_scale()};
    camera.snap();
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = given.seed(), .boot_position = site});
    streamer.boot_now();
    World& world = streamer.world();
    Stage stage(world);
    StageView view(stage, world, jobs, 0);
    auto run = [&](double seconds) {
        for (int i = 0; i < 30 * seconds; ++i) view.frame({.seconds = 1.0 / 30, .share = 1});
    };
    run(0.1);
    if (moment > 0) {
        // Only what has been in view is shown falling.
        canvas.paint(RenderTarget(canvas.size()), [&](Canvas& before) { view.draw(before, camera, day_s); });
        ruin(stage, world, site);
        run(moment == 1 ? given.number("after", 0.35) : 4);
    }
    if (moment == 3) {
        double work = given.number("work", 14);
        for (const auto& [key, _] : ShelterRuins(world.ruined_houses()))
            world.work_on_house(key, std::exchange(work, work + 18));
    }
    view.draw(canvas, camera, day_s);
}

const bench::Scene scene{"ruins", draw_ruins};

// One tree after the other, each until it is gone from the picture.
double let_trees_fall() {
    Offscreen offscreen;
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 1});
    streamer.boot_now();
    World& world = streamer.world();
    WorldView view(world);
    Gpu gpu;
    Recording recording(gpu);
    const Camera camera{{0, 0}, 0.8f};
    Canvas canvas(recording, camera.canvas, 2);
    view.draw(canvas, camera);
    std::vector<Vec2i> trees;
    for (const Prop& prop : world.chunk({0, 0})->dressing.props)
        if (is_tree(prop.kind)) trees.push_back(tile_of(prop.foot));
    std::size_t next = 0;
    return bench::milliseconds([&] {
        world.sync_trampled({&trees[next++ % trees.size()], 1});
        view.scenery().update(canvas, camera);
    });
}

const bench::Measure fall{"world_a_tree_falls", "ms", 0.1, let_trees_fall};

}

}
