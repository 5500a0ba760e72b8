#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "game/encounters/elemental_terrain.hpp"
#include "game/encounters/spell_impacts.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"
#include "view/world/places_bench.hpp"

// Craters on a shore: one that the lake runs into, some that overlap, a small one, and those that still burn.
//     workbench shot craters --canvas 1280x720 --size 1280x720 --hour 23 --out F.png
// `--later 9` lets the fires go out (seconds). `--seed`, `--at X,Y` and `--in gloamfen` choose the ground,
// and `--here` takes exactly that place; `--zoom` sets the zoom. `--rift` adds a rift.
namespace qf {

namespace {

// A place on dry land with a lake to its west.
Vec2 shore_near(const World& world, Vec2 wanted) {
    std::optional<Vec2> found;
    for (const auto& chunk : world.chunks())
        for (int y = 0; y < chunk_side; ++y)
            for (int x = 0; x < chunk_side; ++x) {
                const Vec2 at = tile_center(first_tile(chunk->key) + Vec2i(x, y));
                if (found && glm::distance(at, wanted) >= glm::distance(*found, wanted)) continue;
                bool fits = true;
                for (int up : {-4, 0, 4})
                    for (int right = -8; right < 12 && fits; right += 2) {
                        const Tile tile = world.tile_at(at + Vec2(right, up) * float{tile_size});
                        fits = right < -1 ? tile == Tile::water
                                          : right < 1 || tile == Tile::grass || tile == Tile::forest;
                    }
                if (fits) found = at;
            }
    return found.value_or(wanted);
}

void draw_craters(Canvas& canvas, const Arguments& given) {
    Jobs jobs;
    const Vec2 wanted = bench::wanted_place(given, {480, 150});
    WorldStreamer streamer(jobs, {.forced_seed = given.seed(), .boot_position = wanted});
    streamer.boot_now();
    World& world = streamer.world();
    const Vec2 shore = given.has("here") ? wanted : shore_near(world, wanted);
    Session session;
    Stage stage(world);
    stage.open(std::make_unique<SpellImpacts>(session, world, true));
    stage.open(std::make_unique<ElementalTerrain>(world, ElementalTerrain::Sky::none));
    StageView view(stage, world, jobs, 0);

    const auto land = [&](Vec2 off, float radius, std::string_view id = "meteor") {
        const Vec2 at = shore + off;
        stage.terrain_touched({id, {&at, 1}, radius, 100, {1, 0}});
    };
    const auto wait = [&](double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            stage.step();
            view.frame({.seconds = Body::step_s, .share = 1});
        }
    };
    land({56, 10}, 100);  // the lake runs into it
    land({250, -110}, 40), land({300, -96}, 46), land({290, -60}, 24), land({296, -100}, 14);
    wait(9);
    land({210, 60}, 60);
    if (given.has("rift")) land({410, -40}, 70, "meteor_legend");
    land({330, 96}, 36), land({372, 70}, 30), land({130, -130}, 18);
    wait(given.number("later", 1.5));

    const Camera camera{shore + Vec2(170, -10),
                        static_cast<float>(given.number("zoom", canvas.size().x / 640)), canvas.size(),
                        canvas.window_scale()};
    view.draw(canvas, camera, day_s_at_hour(given.number("hour", 12)));
}

const bench::Scene craters{"craters", draw_craters};

// A star falls beside other craters and a lake: rock opens, and the flow of their water is computed again.
double let_star_fall() {
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 1});
    streamer.boot_now();
    const Vec2 shore = shore_near(streamer.world(), {480, 150});
    int stars = 0;
    return bench::milliseconds([&] {
        const float number = static_cast<float>(stars++);
        const float aside = 24 * std::fmod(number, 8.0f);
        streamer.world().apply_meteor_impact({shore + Vec2(40 + aside, 0), 60 + 0.01f * number});
    });
}

const bench::Measure star{"world_a_star_falls", "ms", 1, let_star_fall};

}

}
