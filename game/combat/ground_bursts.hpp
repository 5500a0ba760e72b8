#pragma once

#include "engine/base/geometry.hpp"
#include "game/skills/skill_def.hpp"

#include <optional>
#include <span>
#include <vector>

namespace qf {

class ProtoPlayer;

// An impact on its way: a falling star, a meteor of a shower.
struct GroundBurst {
    std::uint32_t number = 0;
    Vec2 point{0, 0}, terrain_axis{1, 0};
    float radius = 0;
    float left = 0, duration = 0;  // seconds until it lands, now and when it was cast
    float lead = 0;                // how long before it lands it begins to fall
    int beat = 0;                  // 1 to 3 in a shower; 0 alone
    bool waiting = false;          // has not begun to fall
    SkillRef def;                  // as it was cast
    float damage = 0;              // settled at the cast
};

// What a hunter has called down. It lands on time whatever
// becomes of the caster, and creatures see it coming.
class GroundBursts {
public:
    void cast(ProtoPlayer& caster, SkillRef def, float damage, Vec2 at);
    void step(ProtoPlayer& caster);
    bool is_pending(std::string_view skill_id) const;
    std::span<const GroundBurst> pending() const { return pending_; }

private:
    void land(ProtoPlayer& caster, const GroundBurst& burst) const;

    std::vector<GroundBurst> pending_;
    std::uint32_t last_number_ = 0;
};

}
