#include "screens/haven/plaza_hunter.hpp"

#include "game/frames/actor_frames.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"

namespace qf {

void PlazaHunter::step(const Session& session, Vec2 keys, float seconds) {
    if (dressed_ != session.revision()) dress(session);
    walk.step(keys, seconds);
    look_.body.place.flip = walk.faces_left;
    look_.body.anim.play(walk.walks ? "walk" : "idle");
    look_.body.anim.step(seconds);
}

void PlazaHunter::dress(const Session& session) {
    constexpr float size = 0.8f;
    dressed_ = session.revision();
    look_.body.anim.wear(ProtoSprites::hero_frames(session.class_id()));
    look_.body.place = {};
    align_root(look_.body.place, look_.body.anim.set(), 0);
    look_.body.place.scale = Vec2(size);
}

void PlazaHunter::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::bodies);
    canvas.sort_by(walk.at.y);
    draw_body(canvas, look_.body.anim, look_.body.place, glm::round(walk.at));
}

}
