#pragma once

#include "game/bosses/hag.hpp"

namespace qf {

struct MooringNumbers {  // lengths are tiles
    float field_radius_m = 2, lateral_offset_m = 3;
    float windup_ticks = 24;  // of 1/30 s
    float cooldown_s = 10, recovery_s = 0.6f;
    float field_duration_s = 7, field_dps = 4;

    FIELDS(field_radius_m, lateral_offset_m, windup_ticks, cooldown_s, recovery_s, field_duration_s,
           field_dps)
};

struct AshenMoorings {  // ashen_moorings.json
    MooringNumbers numbers;
    FIELDS(numbers)
};

// The ferryman who waits in the temple behind the keep. He fights like a hag, but his mires appear on both
// sides of a hunter, so the hunter's own place stays dry.
class Ferrier : public Hag {
public:
    Ferrier();

protected:
    void release_skill(const CreatureCast& cast, Body& target) override;
    Footprint ground_of(const CreatureCast& cast) const override;
    std::vector<Footprint> other_grounds(const CreatureCast& cast) const override;

private:
    static bool moors(const CreatureCast& cast) { return cast.skill && cast.skill->id == mires; }
    static Footprint mooring_of(const CreatureCast& cast, float side);
};

}
