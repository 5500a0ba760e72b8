#include "engine/base/log.hpp"
#include "paint/ground/built_ground.hpp"
#include "paint/ground/covers.hpp"
#include "paint/ground/flat.hpp"
#include "paint/ground/terrain_baker.hpp"
#include "paint/ground/utilities.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

// Paints everything that covers the ground.
namespace qf::paint {

namespace {

const TerrainBaker& baker() {
    static const TerrainBaker baker;
    return baker;
}

// The world's shader reads several of these at once, so they must fit on one page.
std::vector<Order> plan() {
    return {{"surfaces", [] { return flat(baker().surfaces()); }},
            {"pavers", pavers},
            {"masonry", masonry},
            {"covers", covers},
            {"weather_noise", [] { return flat(weather_noise()); }},
            {"grass_blades", [] { return flat(grass_blades()); }}};
}

// Also saves the open ground as plain pictures, for people who want to look at its cells.
bool save_terrain(const files::Path& art, std::span<const Picture>) {
    Image surfaces = baker().surfaces(), transitions = baker().transitions();
    std::error_code ignored;  // save() reports the failure
    std::filesystem::create_directories(art / "terrain", ignored);
    bool first = surfaces.save(art / "terrain" / "surfaces.png");
    bool second = transitions.save(art / "terrain" / "transitions.png");
    if (first && second) {
        fmt::print("HUNT TERRAIN BAKED — {}x{} surfaces, {}x{} transitions\n", surfaces.width(),
                   surfaces.height(), transitions.width(), transitions.height());
        return true;
    }
    log::error(fmt::format("Outdoor terrain atlas save failed ({:d}, {:d})", !first, !second));
    return false;
}

const Subject ground{"ground", plan, save_terrain};

}

}
