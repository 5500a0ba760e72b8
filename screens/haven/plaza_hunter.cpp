#include "screens/haven/plaza_hunter.hpp"

#include "game/frames/actor_frames.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"

namespace qf {

void draw_in_courtyard(Canvas& canvas, const AnimState& anim, Vec2 feet, bool faces_left) {
    constexpr float size = 0.8f;
    const Vec2 at = glm::round(feet);
    auto scope = canvas.push();
    {
        auto ground = canvas.push();
        canvas.depth(depth::body_shadows);
        canvas.transform(Transform::move(at) * Transform::scale({1, 0.36f}));
        canvas.disk({0, 0}, 11, Color(0x080f12, 0.74f));
    }
    canvas.depth(depth::bodies);
    canvas.sort_by(at.y);
    BodyPlace place;
    align_root(place, anim.set(), 0);
    place.scale = Vec2(size);
    place.flip = faces_left;
    draw_body(canvas, anim, place, at);
}

void PlazaHunter::step(const Session& session, Vec2 keys, float seconds) {
    walk.step(keys, seconds);
    anim_.wear(ProtoSprites::hero_frames(session.class_id()));
    anim_.play(walk.walks ? "walk" : "idle");
    anim_.step(seconds);
}

}
