#include "game/bosses/ferrier.hpp"

#include "game/content/load.hpp"
#include "game/content/tiles.hpp"

namespace qf {

namespace {

struct MooringNumbers {  // lengths are tiles
    float field_radius_m = 2, lateral_offset_m = 3;
    float windup_ticks = 24;  // of 1/30 s
    float cooldown_s = 10, recovery_s = 0.6f;
    float field_duration_s = 7, field_dps = 4;

    FIELDS(field_radius_m, lateral_offset_m, windup_ticks, cooldown_s, recovery_s, field_duration_s,
           field_dps)
};

struct AshenMoorings {
    MooringNumbers numbers;
    FIELDS(numbers)
};

const MooringNumbers& mooring() {
    static const AshenMoorings moorings = load_content<AshenMoorings>("ashen_moorings");
    return moorings.numbers;
}

}

Ferrier::Ferrier() {
    greeting_ = "msg_ferrier_greets";
    art.key = "temple_ferrier";
    CreatureSkill& moors = skill(mires);
    moors.windup = mooring().windup_ticks / 30;
    moors.cooldown = mooring().cooldown_s;
    moors.recovery = mooring().recovery_s;
    moors.ground = SkillGround::none;  // it has two, and warns of them itself
}

std::array<Footprint, 2> Ferrier::moorings(const CreatureCast& cast) {
    const Vec2 aside = Vec2(cast.direction.y, -cast.direction.x) * (mooring().lateral_offset_m * tile_size);
    const float radius = mooring().field_radius_m * tile_size;
    return {Footprint::circle(cast.at + aside, radius), Footprint::circle(cast.at - aside, radius)};
}

void Ferrier::_wind_up() {
    if (!cast_.skill || cast_.skill->id != mires) return;
    const auto grounds = moorings(cast_);
    for (std::size_t i = 0; i < grounds.size(); ++i) {
        if (!warnings_[i].raised())
            warnings_[i] =
                Warning(stage().telegraphs, {.ground = grounds[i], .duration = timer_, .theme = art.marks});
        warnings_[i].sync(grounds[i], timer_);
    }
}

void Ferrier::_release(const CreatureCast& cast, Body& target) {
    if (cast.skill->id != mires) return ProtoHag::_release(cast, target);
    warnings_ = {};
    for (const Footprint& ground : moorings(cast))
        stage().fields.lay(stage(), {.at = ground.at,
                                     .radius = ground.radius,
                                     .seconds = mooring().field_duration_s,
                                     .damage_per_second = mooring().field_dps * numbers.dmg_scale,
                                     .kind = FieldKind::mire,
                                     .side = side,
                                     .ignition_cue = false});
}

}
