/*
 * Copies a build's class, level and armour into a look, then picks the body's frames to suit it.
 * put_on_gear() comes before fit_body(), which reads the class and the gear to choose them.
 */
#include "game/hunter/dressing.hpp"

#include "game/frames/actor_frames.hpp"
#include "game/items/armor_sets.hpp"
#include "game/skills/hunter_class.hpp"

namespace qf {

void put_on_gear(WornLook& worn, const BuildSource& build, const HunterStats& stats) {
    worn.class_id = build.class_id();
    worn.level = build.level();
    worn.armor = items::armor_appearance(build.equipment());
    worn.attack_fire = stats.attack_burn.dps > 0;
}

static bool covers_plain_cape(const WornLook& worn) {
    // One of these is enough to cover the plain cape.
    return worn.armor.pieces.contains(GearSlot::chest) || worn.class_mantle ||
           worn.trail.cape != HunterCape::none || worn.ornaments.contains("wings");
}

void fit_body(SpriteLook& body, const WornLook& worn, bool seated) {
    const FrameSet* frames =
        hunter_body_frames(sprites::hero_frames(worn.class_id), seated, covers_plain_cape(worn));
    body.anim.wear(frames);
    body.place.offset = {0, 0};  // for pictures without a marked root
    align_root(body.place, frames, body_pivot);
}

HunterLook standing_hunter(const WornLook& worn) {
    HunterLook look;
    look.worn.edit() = worn;
    fit_body(look.body, worn, false);
    // Raises the body by its pivot, so that the feet stand at the origin.
    look.body.place.position.y = -body_pivot;
    look.body.tint = hunter_class(worn.class_id).tint;
    look.body.anim.play("idle");
    return look;
}

}
