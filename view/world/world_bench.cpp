#include "engine/canvas/scene.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <cstdio>

// The world as it lies there, around a tile or in the heart of a biome:
//
//     workbench shot world --seed 7 --at 12,-40 --zoom 0.8
//     workbench shot world --in cinderwastes
//     workbench shot world --dungeon 5 --at 30,40
namespace qf {

namespace {

View daylight(const Camera& camera) { return {camera.to_canvas(), 0, Color(1, 1, 1, 1), {0.53f, 0.49f}, {}}; }

// The nearest chunk, ring by ring, that has its own country to its right and below.
Vec2i heart_of(std::string_view biome, std::uint32_t seed) {
    constexpr int farthest = 40;
    QfHuntWorld land(seed);
    auto lies_in = [&](Vec2i key) { return words<Biome>[static_cast<std::size_t>(land.chunk(key)->biome)] == biome; };
    for (int ring = 0; ring < farthest; ++ring)
        for (int i = -ring; i <= ring; ++i)
            for (Vec2i key : {Vec2i{i, -ring}, {i, ring}, {-ring, i}, {ring, i}})
                if (lies_in(key) && (ring < 4 || (lies_in(key + Vec2i{1, 0}) && lies_in(key + Vec2i{0, 1})))) return key;
    return {0, 0};
}

// In tiles.
Vec2 wanted_place(const bench::Arguments& given) {
    Vec2 at{0, 0};
    std::sscanf(given.option("at", "0,0").c_str(), "%f,%f", &at.x, &at.y);
    return given.has("in") ? at + Vec2(first_tile(heart_of("core.biome." + given.option("in"), given.seed()))) : at;
}

void draw_world(Canvas& canvas, const bench::Arguments& given) {
    Camera camera{wanted_place(given) * static_cast<float>(tile_size), static_cast<float>(given.number("zoom", 0.8)),
                  canvas.size(), canvas.window_scale()};
    camera.snap();
    canvas.view(daylight(camera));
    if (given.has("dungeon")) {
        DungeonWorld dungeon(static_cast<int>(given.number("dungeon", 5)), given.option("site"));
        return WorldView(dungeon).draw(canvas, camera);
    }
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = given.seed(), .boot_position = camera.center});
    streamer.boot_now();
    WorldView(streamer.world()).draw(canvas, camera);
}

const bench::Scene world{"world", draw_world};

}

}
