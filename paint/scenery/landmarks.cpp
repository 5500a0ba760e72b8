/*
 * Keeps the catalogue of landmark pictures, each a name, a size and a function that paints it, and
 * holds the helper that turns solids into pixels. landmarks() only stores the functions; nothing
 * is painted until paint is run on a picture. Variants share one painter and differ in the ramps
 * and flags their lambdas pass. Painters such as tower call build_at to render solids and lay them
 * over what is already there.
 */
#include "paint/scenery/landmarks.hpp"

#include "paint/scenery/landmark_buildings.hpp"
#include "paint/scenery/landmark_floors.hpp"
#include "paint/scenery/landmark_furniture.hpp"
#include "paint/scenery/landmark_walls.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

void build_at(Painting& into, Vec2i foot, const Solids& solids, const std::vector<Surface>& surfaces) {
    // The solids get a picture of their own, the same size but with its origin at foot, so that
    // tidy and outline work on this shape alone and leave earlier painting in the target
    // untouched.
    Painting part(into.width(), into.height(), foot);
    build(part, solids, surfaces);
    part.tidy();
    part.outline(Painting::Line::inside);
    // The loop counts from the upper left, so foot is subtracted to read the part: with foot (40,
    // 68), pixel (40, 68) reads the part's (0, 0). Pixels that aren't solid are skipped and keep
    // what the target had.
    for (int y = 0; y < into.height(); ++y)
        for (int x = 0; x < into.width(); ++x)
            if (part.solid(x - foot.x, y - foot.y)) into.put(x, y, part.at(x - foot.x, y - foot.y));
}

const std::vector<Landmark>& landmarks() {
    // Built on the first call and kept for the rest of the run, so the returned reference stays
    // valid and later calls only hand it out. Painters with fixed loops, such as grille and
    // wall_along, repeat the sizes given here; change both together.
    static const std::vector<Landmark> all = [] {
        std::vector<Landmark> all{
            {"oath_runner", 150, 192, [](Painting& p) { carpet(p, ramps::dark_crimson, ramps::gold); }},
            {"funerary_floor", 259, 164, [](Painting& p) { mosaic(p, ramps::violet, violet_light); }},
            {"floor_runner", 256, 64, [](Painting& p) { carpet(p, ramps::dark_crimson, ramps::gold); }},
            {"floor_pool", 114, 56, pool},
            {"bell_mosaic", 212, 122, [](Painting& p) { mosaic(p, ramps::gold, amber_light); }},
            {"ossuary_mosaic", 164, 104, [](Painting& p) { mosaic(p, ramps::shade, aqua_light); }},
            {"sanctum_inlay", 164, 124, [](Painting& p) { mosaic(p, ramps::dark_crimson, amber_light); }},
            {"grille", 24, 112, grille},
            {"surface_arch", 76, 85, [](Painting& p) { doorway(p, ramps::field_stone, &aqua_light); }},
            {"surface_arch_closed", 76, 85, [](Painting& p) { doorway(p, ramps::field_stone, nullptr); }},
            {"tower", 80, 78, tower},
            {"reliquary", 48, 68, [](Painting& p) { sarcophagus(p, ramps::gold, true); }},
            {"dungeon_arch_closed", 54, 64, [](Painting& p) { doorway(p, crypt_stone, nullptr); }},
            {"dungeon_arch_open", 54, 64, [](Painting& p) { doorway(p, crypt_stone, &violet_light); }},
            {"refuge", 64, 64, refuge},
            {"bell", 55, 60, bell},
            {"oath_dais", 106, 50, dais},
            {"column", 30, 48, [](Painting& p) { column(p, keep_stone, false); }},
            {"crypt_column", 30, 48, [](Painting& p) { column(p, crypt_stone, true); }},
            {"coffin", 32, 48, [](Painting& p) { sarcophagus(p, crypt_stone, false); }},
            {"court", 78, 46, [](Painting& p) { paved_court(p, keep_stone, nullptr); }},
            {"victory_court", 78, 46, [](Painting& p) { paved_court(p, keep_stone, &ramps::gold); }},
            {"basin", 52, 37, basin},
            {"milestone", 34, 36, milestone},
            {"standard", 28, 34, [](Painting& p) { flag(p, ramps::dark_crimson, true); }},
            {"victory_standard", 28, 34, [](Painting& p) { flag(p, ramps::sky, true); }},
            {"banner", 22, 33, [](Painting& p) { flag(p, ramps::crimson, false); }},
            {"keep_wall_h", 24, 32, [](Painting& p) { wall_along(p, keep_stone, false); }},
            {"crypt_wall_h", 24, 32, [](Painting& p) { wall_along(p, crypt_stone, true); }},
            {"gate_h", 16, 27, small_gate},
            {"lantern", 20, 26, [](Painting& p) { lantern(p, amber_light); }},
            {"violet_lantern", 20, 26, [](Painting& p) { lantern(p, violet_light); }},
            {"aqua_lantern", 20, 26, [](Painting& p) { lantern(p, aqua_light); }},
            {"keep_wall_v", 32, 24, [](Painting& p) { wall_down(p, keep_stone, false); }},
            {"crypt_wall_v", 32, 24, [](Painting& p) { wall_down(p, crypt_stone, true); }},
            {"plinth", 26, 23, [](Painting& p) { plinth(p, keep_stone); }},
            {"crypt_plinth", 26, 23, [](Painting& p) { plinth(p, crypt_stone); }},
            {"barricade", 34, 40, barricade},
            {"gate_v", 16, 16, small_gate},
            {"oath_hall", 142, 120, oath_hall},
            {"oath_side", 28, 68, oath_side},
            {"eclipse_gate", 192, 150, eclipse_gate},
            {"eclipse_spire", 68, 95, eclipse_spire},
        };
        for (int frame = 0; frame < 3; ++frame) {
            // frame is captured by value because the loop variable is gone by the time paint runs.
            // The names end in 0, 1 and 2.
            all.push_back({"amber_brazier_" + std::to_string(frame), 24, 32,
                           [frame](Painting& p) { brazier(p, ramps::flame, frame); }});
            all.push_back({"rally_brazier_" + std::to_string(frame), 24, 32,
                           [frame](Painting& p) { brazier(p, ramps::frost, frame); }});
        }
        return all;
    }();
    return all;
}

}
