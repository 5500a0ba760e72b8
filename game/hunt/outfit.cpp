#include "game/hunt/outfit.hpp"

namespace qf {

void Outfit::step() {
    if (fitted_ == session_.revision()) return;
    fitted_ = session_.revision();

    const HunterState& chosen = session_.hunter();
    WornLook& worn = hunter_.worn();
    worn.trail = {chosen.wardrobe.look.dye, wardrobe::trail_cape_visible(chosen)};
    worn.class_mantle = wardrobe::class_mantle_visible(chosen);
    worn.ornaments.clear();
    for (const char* kind : {"wings", "aura", "attack_effect"})
        if (const CosmeticRecord* piece = wardrobe::worn_cosmetic(chosen, kind))
            worn.ornaments[kind] = piece->id;

    const MountRecord* mount = mounts::active_mount_data(chosen.mounts);
    hunter_.mounting.choose(mount ? std::optional(Mount::of(*mount)) : std::nullopt);
}

}
