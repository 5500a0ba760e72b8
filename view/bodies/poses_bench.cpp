/*
 * Paints a table of beasts over a real piece of the world, with a row for each known name and a
 * column for each pose. The looks are built by hand from frame sets, without a stage, then drawn
 * and given shadows like ordinary bodies before the place itself is drawn.
 */
#include "engine/canvas/scene.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"
#include "view/world/places_bench.hpp"

#include <sstream>

// Beasts on their own ground: standing, walking, about to strike and striking.
//
//     workbench shot poses --in saltglass_basin --bodies wreck_crab,golem_2 --hour 22
using namespace qf;

namespace {

constexpr std::pair<std::string_view, int> poses[]{
    {"idle", 0}, {"walk", 2}, {"windup", 3}, {"windup", 6}, {"attack", 0}};  // clip and frame

// The clip is started before its frame is held, so that hold refers to a frame of that clip. The
// reference from emplace_back is used within its own round alone, since the next one may move the
// vector's contents.
std::vector<SpriteLook> in_all_poses(const FrameSet& set) {
    std::vector<SpriteLook> all;
    for (const auto& [clip, frame] : poses) {
        SpriteLook& look = all.emplace_back();
        look.anim.wear(&set);
        look.anim.play(clip);
        look.anim.hold(frame);
        place_roster_sprite(look.place, &set, 1);
    }
    return all;
}

void draw_poses(Canvas& canvas, const Arguments& given) {
    constexpr float room = 100, row = 76;
    bench::Lookout place(canvas, given, bench::wanted_place(given), 1);

    {
        auto scope = canvas.push();
        canvas.transform(place.camera.to_canvas());
        canvas.program(place.view.scenery().program());
        // Five columns 100 apart run from -200 to 200 around the camera's center, and the three
        // usual names fill rows at -76, 0 and 76.
        Vec2 at = place.camera.center - Vec2(2 * room, row);
        std::istringstream names(given.option("bodies", "wreck_crab,storm_heron,star_jelly"));
        for (std::string name; std::getline(names, name, ','); at.y += row) {
            const FrameSet* set = frame_set(name);
            // An unknown name leaves its row empty, as the loop still moves down.
            if (!set) continue;
            for (const SpriteLook& look : in_all_poses(*set)) {
                canvas.depth(depth::bodies, at.y);
                BodiesView::draw_sprite(canvas, look, at);
                const Picture shown = picture_of(look.anim);
                place.view.shadows().add(shown, at, standing(shown, {}, look.place.scale));
                at.x += room;
            }
            at.x -= room * std::size(poses);
        }
    }
    place.draw(canvas);
}

const bench::Scene scene{"poses", draw_poses};

}
