#pragma once

#include "engine/bench/bench.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/world_view.hpp"

#include <span>

// Where the workbench takes its pictures of the world. Sources named so are only part of the workbench.
namespace qf::bench {

// What is worth a look in every world: the start, each biome by its short name, a lake, the settlements.
std::span<const std::string> sights();

// In world pixels. The start for a name that is none of them. `saltglass_basin_arena` is where that country's
// legend waits; `deer` and `ibexes` graze somewhere.
Vec2 place_of_sight(std::string_view name, std::uint32_t seed);

// What --at X,Y in tiles or --in SIGHT ask for.
Vec2 wanted_place(const Arguments& given, Vec2 otherwise = {0, 0});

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
