#include "screens/haven/expedition_plate.hpp"

#include "engine/base/clock.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/frames/actor_frames.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ProtoTheme;

namespace {

// On its feet, and no higher than this; whoever is small is seen from nearby.
void draw_standing(Canvas& canvas, std::string_view bundle, Vec2 feet, float height, bool flip, double time) {
    AnimState anim(ProtoBundleArt::frames_for(bundle));
    anim.play("idle");
    anim.step(std::fmod(time, 60));
    const Picture picture = picture_of(anim);
    if (!picture) return;
    const float fits = height / picture.size.y, scale = fits < 1 ? fits : std::min(std::floor(fits), 2.0f);
    canvas.sprite(picture, feet, {.flip = flip, .scale = Vec2(scale), .root = picture.size * Vec2(0.5f, 1)});
}

void draw_land(Canvas& canvas, Rect at, const BiomeProfile& land) {
    constexpr int bands = 9;
    const float horizon = std::round(at.size.y * 0.62f), band = horizon / bands;
    canvas.rect(at, darkened(land.ground, 0.45f));
    for (int i = 0; i < bands; ++i)
        canvas.rect({at.pos + Vec2(0, std::round(band * float(i))), {at.size.x, std::ceil(band)}},
                    darkened(land.mist, 0.85f - 0.05f * float(i)));
}

}

void ExpeditionPlate::draw(Canvas& canvas, Rect at) const {
    draw_land(canvas, at, HuntBiomes::profile(drop_.biome));
    const Vec2 middle = at.pos + Vec2(at.size.x / 2, at.size.y - 14);
    const double now = clock::seconds();
    draw_standing(canvas, drop_.boss.bundle, middle - Vec2(0, 8), at.size.y - 30, false, now);
    for (int i = 0; i < drop_.escort.count; ++i) {
        const float side = i % 2 == 0 ? -1 : 1;
        const float away = 70 + 26 * static_cast<float>(i / 2);
        draw_standing(canvas, drop_.escort.bundle, middle + Vec2(side * away, i % 4 < 2 ? 6 : -4), 40,
                      side > 0, now + 0.37 * i);
    }
    canvas.outline(at, steel_edge);
}

}
