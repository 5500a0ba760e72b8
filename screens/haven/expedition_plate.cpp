#include "screens/haven/expedition_plate.hpp"

#include "engine/base/clock.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/frames/body_place.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace theme;

namespace {

// Draws a creature standing at `feet`, no higher than `height`. Small ones are enlarged.
void draw_standing(Canvas& canvas, const CreatureEntry& who, Vec2 feet, float height, bool flip,
                   double time) {
    AnimState anim(bundle_art::frames_for(who.bundle));
    anim.play("idle");
    anim.step(std::fmod(time, 60));
    const Picture picture = picture_of(anim);
    if (!picture) return;
    const float fits = height / picture.size.y, scale = fits < 1 ? fits : std::min(std::floor(fits), 2.0f);
    canvas.sprite(
        picture, feet,
        {.flip = flip, .tint = visual_tint(anim.set(), Color::from_hex(who.tint, {})), .scale = Vec2(scale)});
}

}

void ExpeditionPlate::draw(Canvas& canvas, Rect at) const {
    const Picture land = picture("plates/" + drop_.biome);
    canvas.draw(land, {at.pos + glm::round((at.size - land.size) * 0.5f), land.size});
    const Vec2 middle = at.pos + Vec2(at.size.x / 2, at.size.y - 14);
    const double now = clock::seconds();
    draw_standing(canvas, drop_.boss, middle - Vec2(0, 8), at.size.y - 30, false, now);
    for (int i = 0; i < drop_.escort.count; ++i) {
        const float side = i % 2 == 0 ? -1 : 1;
        const float away = 70 + 26 * static_cast<float>(i / 2);
        draw_standing(canvas, drop_.escort, middle + Vec2(side * away, i % 4 < 2 ? 6 : -4), 40, side > 0,
                      now + 0.37 * i);
    }
    canvas.outline(at, steel_edge);
}

}
