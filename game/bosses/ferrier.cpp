#include "game/bosses/ferrier.hpp"

#include "game/content/load.hpp"
#include "game/content/tiles.hpp"

namespace qf {

namespace {

const MooringNumbers& mooring() {
    static const AshenMoorings moorings = load_content<AshenMoorings>("ashen_moorings");
    return moorings.numbers;
}

}

Ferrier::Ferrier() {
    greeting_ = "msg_ferrier_greets";
    art.key = "temple_ferrier";
    CreatureSkill& moor = skill(mires);
    moor.windup = mooring().windup_ticks / 30;
    moor.cooldown = mooring().cooldown_s;
    moor.recovery = mooring().recovery_s;
}

// The mire on one side of the hunter; `side` is 1 or -1.
Footprint Ferrier::mooring_of(const CreatureCast& cast, float side) {
    const Vec2 aside = left_of(cast.direction) * (mooring().lateral_offset_m * tile_size);
    return Footprint::circle(cast.at + side * aside, mooring().field_radius_m * tile_size);
}

Footprint Ferrier::ground_of(const CreatureCast& cast) const {
    return moors(cast) ? mooring_of(cast, 1) : Hag::ground_of(cast);
}

std::vector<Footprint> Ferrier::other_grounds(const CreatureCast& cast) const {
    if (!moors(cast)) return {};
    return {mooring_of(cast, -1)};
}

void Ferrier::release_skill(const CreatureCast& cast, Body& target) {
    if (!moors(cast)) return Hag::release_skill(cast, target);
    for (const Footprint& ground : cast.grounds())
        lay({.at = ground.at,
             .radius = ground.radius,
             .seconds = mooring().field_duration_s,
             .damage_per_second = mooring().field_dps * numbers.dmg_scale,
             .kind = FieldKind::mire});
}

}
