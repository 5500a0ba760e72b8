#include "screens/haven/plaza_hunter.hpp"

#include "game/hunt/outfit.hpp"
#include "game/hunter/dressing.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/kit/depths.hpp"

namespace qf {

void draw_in_courtyard(Canvas& canvas, const HunterLook& look, Vec2 feet, double time_s) {
    auto scope = canvas.push();
    canvas.transform(Transform::move(glm::round(feet)));
    {
        auto ground = canvas.push();
        canvas.depth(depth::body_shadows);
        canvas.transform(Transform::scale({1, 0.36f}));
        canvas.disk({0, 0}, 11, Color(0x080f12, 0.74f));
    }
    canvas.depth(depth::bodies);
    canvas.sort_by(feet.y);
    canvas.transform(Transform::scale(Vec2(0.8f)));
    dressed_hunter::draw(canvas, look, {0, 0}, {time_s});
}

void PlazaHunter::step(const Session& session, Vec2 keys, float seconds) {
    walk.step(keys, seconds);
    if (shown_revision_ != session.revision()) {
        shown_revision_ = session.revision();
        look_ = standing_hunter(worn_by(session));
    }
    look_.body.place.flip = walk.faces_left;
    look_.body.anim.play(walk.walks ? "walk" : "idle");
    look_.body.anim.step(seconds);
}

}
