#include "view/world/ground_view.hpp"

#include "engine/base/log.hpp"
#include "view/kit/depths.hpp"

namespace qf {

// The shader reads all of them from the page of the picture that is drawn.
GroundView::GroundView(const LandMap& land) : land_(land) {
    land.give_to(program_);
    Picture surfaces = picture("ground/surfaces");
    for (const char* name : {"pavers", "masonry", "covers"}) {
        Picture other = picture(std::string("ground/") + name);
        if (other.page != surfaces.page)
            log::error(std::string("ground: the surfaces' page lacks the ") + name);
        program_.set(std::string(name) + "_at", other.pixels.pos);
    }
}

void GroundView::draw(Canvas& canvas, const Camera& camera, std::array<Color, 4> water_waves) {
    auto scope = canvas.push();
    canvas.depth(depth::ground);
    Rect seen = camera.seen(), place = LandMap::wrapped(seen);
    for (Color& wave : water_waves) wave.r += place.pos.x - seen.pos.x, wave.g += place.pos.y - seen.pos.y;
    program_.set("water_waves", water_waves);
    Quad whole{Transform::move(canvas.size() * 0.5f) * Transform::scale(canvas.size()),
               {},
               {place.pos.x, place.pos.y, place.size.x, place.size.y}};
    canvas.quads(program_, {&whole, 1}, picture("ground/surfaces"));
}

}
