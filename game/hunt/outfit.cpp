#include "game/hunt/outfit.hpp"

#include "game/hunter/dressing.hpp"
#include "game/session/character_file.hpp"
#include "game/session/loading.hpp"

namespace qf {

void put_on_wardrobe(WornLook& worn, const HunterState& hunter) {
    worn.trail = {hunter.wardrobe.look.dye, wardrobe::trail_cape_visible(hunter)};
    worn.class_mantle = wardrobe::class_mantle_visible(hunter);
    worn.reaper_rank = learning::reaper_rank(hunter.skills, {hunter.class_id, hunter.level});
    worn.ornaments.clear();
    for (const char* kind : {"wings", "aura", "attack_effect"})
        if (const CosmeticRecord* piece = wardrobe::worn_cosmetic(hunter, kind))
            worn.ornaments[kind] = Ornament::of(*piece);
}

WornLook worn_by(const Session& session) {
    WornLook worn;
    put_on_gear(worn, session, compute_hunter_stats(session, Balance::hunt));
    put_on_wardrobe(worn, session.hunter());
    return worn;
}

std::optional<WornLook> worn_by_saved(std::string_view name) {
    const SavedCharacter saved = character_file::peek(character_file::main_save(name));
    if (!saved.document.root()) return std::nullopt;
    Session session;
    session.edit() = load_hunter(saved.document.root(), default_class).hunter;
    return worn_by(session);
}

void Outfit::step() {
    if (fitted_ == session_.revision()) return;
    fitted_ = session_.revision();

    WornLook worn = hunter_.worn();
    put_on_wardrobe(worn, session_.hunter());
    hunter_.dress(worn);

    const MountRecord* mount = mounts::active_mount_data(session_.hunter().mounts);
    hunter_.mounting.choose(mount ? std::optional(Mount::of(*mount)) : std::nullopt);
}

}
