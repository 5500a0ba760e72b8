#include "screens/haven/expedition_plate.hpp"

#include "engine/base/clock.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/frames/actor_frames.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ProtoTheme;

namespace {

// Standing at its feet, so high at most.
void draw_standing(Canvas& canvas, std::string_view bundle, Vec2 feet, float height, bool flip, double time) {
    AnimState anim(ProtoBundleArt::frames_for(bundle));
    if (!anim.set()) return;
    anim.play("idle");
    anim.step(std::fmod(time, 60));
    const float scale = std::min(1.0f, height / (anim.set()->height - anim.set()->idle_top));
    canvas.disk(feet, 3, Color(0x080f12, 0.3f));
    draw_body(canvas, anim, {.scale = Vec2(scale), .flip = flip}, feet);
}

}

void ExpeditionPlate::draw(Canvas& canvas, Rect at) const {
    const BiomeProfile& land = HuntBiomes::profile(drop_.biome);
    const float horizon = at.size.y * 0.6f;
    canvas.rect({at.pos, {at.size.x, horizon}}, darkened(land.mist, 0.6f));
    canvas.rect({at.pos + Vec2(0, horizon), {at.size.x, at.size.y - horizon}}, darkened(land.ground, 0.35f));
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
