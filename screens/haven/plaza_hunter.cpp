/*
 * Moves the player's hunter through the courtyard and draws them in the gear they wear. `step`
 * first advances the walk, then brings the look in line with the session and the walk; `draw` only
 * reads what `step` left. `draw_in_courtyard` does the drawing for any hunter, and only the
 * player's own gets the extra layer for what hides them.
 */
#include "screens/haven/plaza_hunter.hpp"

#include "game/content/haven_places.hpp"
#include "game/hunt/outfit.hpp"
#include "game/hunter/dressing.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/kit/depths.hpp"

namespace qf {

void draw_in_courtyard(Canvas& canvas, const HunterLook& look, Vec2 feet, double time_s,
                       std::optional<own_hunter::Hidden> own) {
    auto scope = canvas.push();
    canvas.transform(Transform::move(glm::round(feet)));
    {
        // A scope of its own, so that the flattening doesn't reach the body: the disk becomes an
        // ellipse 11 wide and about 4 high from its middle.
        auto ground = canvas.push();
        canvas.depth(depth::body_shadows);
        canvas.transform(Transform::scale({1, 0.36f}));
        canvas.disk({0, 0}, 11, Color(0x080f12, 0.74f));
    }
    canvas.depth(depth::bodies, feet.y);
    canvas.transform(Transform::scale(Vec2(0.8f)));
    dressed_hunter::draw_with_back(canvas, look, {0, 0}, {time_s});
    if (own) {
        canvas.depth(depth::own_hunter);
        own_hunter::draw(canvas, look, {0, 0}, *own);
    }
    dressed_hunter::draw_front(canvas, look, {0, 0}, {time_s});
}

// How much of the hunter a brazier beside the gate hides, 0 to 1.
static float behind_brazier(Vec2 feet) {
    // Straight below a fire, feet 9 lower give 0, 13.5 give 0.5 and 18 give 1. Sideways it is the
    // reverse: full up to 9, nothing from 18.
    constexpr float near = 9, far = 18;  // from its fire: a hunter is about as wide as a brazier
    float most = 0;
    for (const Vec2 fire : {haven::lamps[1], haven::lamps[3]}) {
        const float aside = std::abs(feet.x - fire.x), below = feet.y - fire.y;
        most = std::max(most, glm::smoothstep(near, far, below) * (1 - glm::smoothstep(near, far, aside)));
    }
    return most;
}

void PlazaHunter::draw(Canvas& canvas, double time_s) const {
    draw_in_courtyard(canvas, look_, walk.at, time_s, own_hunter::Hidden{.behind = behind_brazier(walk.at)});
}

void PlazaHunter::step(const Session& session, Vec2 keys, float seconds) {
    walk.step(keys, seconds);
    // The empty optional differs from every revision, so the first step builds the look too.
    if (shown_revision_ != session.revision()) {
        shown_revision_ = session.revision();
        look_ = standing_hunter(worn_by(session));
    }
    // Set after a possible rebuild, which replaces the whole look, flip and animation included.
    look_.body.place.flip = walk.faces_left;
    look_.body.anim.play(walk.walks ? "walk" : "idle");
    look_.body.anim.step(seconds);
}

}
