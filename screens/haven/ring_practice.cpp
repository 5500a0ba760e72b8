/*
 * Keeps six hunters, one of each class, on a flattened circle around the middle of the ring. The
 * one whose class is shown walks to the front and strikes again and again, while the others stay
 * at their homes or walk back there. Each hunter's angle gives their place, and `step` derives the
 * walking, the facing and the animation from it; `draw` adds the strike to the hunter in front.
 */
#include "screens/haven/ring_practice.hpp"

#include "game/content/haven_places.hpp"
#include "game/hunter/dressing.hpp"
#include "game/settings/settings.hpp"
#include "game/skills/hunter_class.hpp"
#include "screens/haven/plaza_hunter.hpp"
#include "screens/haven/strike.hpp"
#include "view/kit/depths.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr Vec2 circle{104, 32};     // where the hunters stand, relative to the middle
constexpr float in_front = pi / 2;  // where a hunter shows their attack
constexpr double blow_every_s = 2.4;
constexpr int masters_level = 50;  // their mantles are fully grown

}

RingPractice::RingPractice() {
    // Angles aren't wrapped, since `step` walks straight along the numbers. From 4.35 to the front
    // at about 1.57, a hunter passes the left side, 2.78 radians in all; the same place written as
    // -1.93 would send them the long way, past the right.
    constexpr std::array<float, 6> homes{2.9f, 3.7f, 4.35f, -1.2f, -0.55f, 0.25f};
    for (std::size_t i = 0; i < hunters_.size(); ++i) {
        Hunter& hunter = hunters_[i];
        hunter.class_id = class_ids[i];
        hunter.home = hunter.angle = homes[i];
        WornLook worn;
        worn.class_id = hunter.class_id;
        worn.level = masters_level;
        hunter.look = standing_hunter(worn);
        hunter.look.body.anim.step(0.23 * static_cast<double>(i));  // so that they don't breathe in step
    }
}

// Follows the player's settings. The mantles show what each class will wear one day.
void RingPractice::Hunter::dress() {
    // Runs in each step, so a changed setting shows at once.
    WornLook& worn = look.worn.edit();
    worn.class_mantle = settings().display.class_mantles && hunter_class(class_id).has_mantle;
    fit_body(look.body, worn, false);
}

Vec2 RingPractice::Hunter::feet() const { return haven::ring.center() + direction_at(angle) * circle; }

void RingPractice::Hunter::step(double seconds, bool is_shown) {
    constexpr float walks = 1.1f;  // radians per second
    constexpr double first_blow_s = 0.3;
    dress();
    AnimState& anim = look.body.anim;
    bool& faces_left = look.body.place.flip;
    anim.step(seconds);
    since_blow_s += seconds;
    const float way = (is_shown ? in_front : home) - angle;
    if (std::abs(way) > 1e-3f) {
        const float step = walks * static_cast<float>(seconds), before = feet().x;
        // The clamp ends the walk exactly at the goal, without stepping past it and back.
        angle += std::clamp(way, -step, step);
        faces_left = feet().x < before;
        // Held at 2.1 s during the walk, so that the first blow comes 0.3 s after the arrival and
        // not a full 2.4 s.
        since_blow_s = blow_every_s - first_blow_s;
        return anim.play("walk");
    }
    // The hunter in front faces right. The others face the middle, so those to the right of it
    // look left.
    faces_left = !is_shown && feet().x > haven::ring.center().x;
    // `restart` begins the clip anew for each blow; once it has ended, the branch below returns to
    // idle.
    if (is_shown && since_blow_s >= blow_every_s) {
        since_blow_s = 0;
        anim.restart("attack");
    } else if (anim.clip() == "walk" || !anim.playing()) {
        anim.play("idle");
    }
}

void RingPractice::step(double seconds) {
    age_s_ += seconds;
    for (Hunter& hunter : hunters_) hunter.step(seconds, hunter.class_id == shown_);
}

void RingPractice::draw(Canvas& canvas) const {
    for (const Hunter& hunter : hunters_) {
        draw_in_courtyard(canvas, hunter.look, hunter.feet(), age_s_);
        // No strike is drawn while the hunter still walks. The effect is drawn without the
        // courtyard's program, and the scope restores it for the next hunter.
        if (hunter.class_id != shown_ || hunter.look.body.anim.clip() == "walk") continue;
        auto scope = canvas.push();
        canvas.program(nullptr);
        canvas.depth(depth::effects);
        draw_strike(canvas, hunter.class_id, hunter.feet(), hunter.since_blow_s);
    }
}

}
