#pragma once

#include "engine/canvas/scene.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <span>

// The places where the workbench takes its pictures of the world. Only the workbench contains `*_bench`
// sources.
namespace qf::bench {

// The sights of every world: the start, each biome by its short name, a lake, the settlements.
std::span<const std::string> sights();

// Returns a place in world pixels; for an unknown name, the start. `saltglass_basin_arena` is where that
// country's legend waits; `deer` and `ibexes` are herds.
Vec2 place_of_sight(std::string_view name, std::uint32_t seed);

// Returns the place that --at X,Y (in tiles) or --in SIGHT asks for.
Vec2 wanted_place(const Arguments& given, Vec2 otherwise = far_away);

const HousePlan* nearest_house(const World& world, Vec2 at);

// A place with the world around it, at the hour and with the zoom that were asked for.
struct Lookout {
    Jobs jobs;
    WorldStreamer streamer;
    WorldView view;
    Camera camera;
    double day_s;

    Lookout(const Canvas& canvas, const Arguments& given, Vec2 place, double usual_zoom);
    void draw(Canvas& canvas) { view.draw(canvas, camera, day_s); }
};

}
