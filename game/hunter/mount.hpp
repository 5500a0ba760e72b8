#pragma once

#include "engine/base/color.hpp"
#include "game/career/pet_record.hpp"
#include "game/frames/frame_set.hpp"
#include "game/skills/skill_params.hpp"

#include <optional>

namespace qf {

// A mount's own attack: a blow around the rider after a short windup.
struct MountSignature {
    float windup = 0, cooldown = 0;  // seconds
    float radius = 0, damage = 0;    // pixels; independent of the hunter's damage
    Color tint;
    std::optional<Status> status;   // none: it shoves
    float power = 0, duration = 0;  // pixels of a shove, or the status's power

    FIELDS(windup, cooldown, radius, damage, tint, status, power, duration)
};

// A mount of the stable, as it appears under its rider.
struct Mount {
    MountRecord record;
    const FrameSet* art = nullptr;
    std::optional<MountSignature> signature;
    Color tint;
    float scale = 1;   // of its pictures
    float saddle = 0;  // how far a flyer's feet hang below its back, in pixels of its pictures

    static Mount of(const MountRecord& record);

    bool flies() const { return record.kind == "fly"; }
};

}
