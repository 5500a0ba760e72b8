#include "game/frames/body_place.hpp"

namespace qf {

void align_root(BodyPlace& place, const FrameSet* set, float lift) {
    if (std::optional<Vec2> root = set ? set->root_offset() : std::nullopt)
        place.offset = *root + Vec2(0, lift);
}

bool place_roster_sprite(BodyPlace& place, const FrameSet* set, float actor_scale) {
    if (!set || !set->roster_height_scale) return false;
    place.scale = Vec2(1, *set->roster_height_scale) * actor_scale;
    place.position.y = -set->roster_hover * actor_scale;
    align_root(place, set, 0);
    return true;
}

bool place_boss_sprite(BodyPlace& place, const FrameSet* set, float radius) {
    if (!set || !set->contact_span) return false;
    place.scale = Vec2(2 * radius / *set->contact_span);
    place.position.y = 0;
    align_root(place, set, 0);
    place.offset.y -= set->contact_lift;
    return true;
}

float idle_frame_top(const BodyPlace& place, const FrameSet& set) {
    return place.position.y + (place.offset.y - set.height / 2 + set.idle_top) * place.scale.y;
}

Color visual_tint(const FrameSet* set, Color species) {
    if (set && set->authored_palette) return {};
    if (set && set->species_tint_strength) return Color().mixed(species, *set->species_tint_strength);
    return species;
}

}
