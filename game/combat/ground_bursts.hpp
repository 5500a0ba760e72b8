#pragma once

#include "game/combat/spell_warning.hpp"
#include "game/skills/skill_def.hpp"

#include <vector>

namespace qf {

class Hunter;

// A pending impact: a falling star, or a meteor of a shower.
struct GroundBurst {
    SpellWarning warning;  // where and when it lands
    float lead = 0;        // how long before it lands it starts to fall
    int beat = 0;          // 1 to 3 in a shower; 0 alone
    bool waiting = false;  // hasn't started to fall
    SkillRef def;          // as it was cast
    float damage = 0;      // fixed at the cast
};

// The bursts that a hunter has cast. They land on time even if the caster dies, and creatures can see them
// coming.
class GroundBursts {
public:
    void cast(Hunter& caster, SkillRef def, float damage, Vec2 at);
    void step(Hunter& caster);
    bool is_pending(std::string_view skill_id) const;
    bool is_pending(std::uint32_t number) const;
    const std::vector<GroundBurst>& pending() const { return pending_; }

private:
    static void land(Hunter& caster, const GroundBurst& burst);

    std::vector<GroundBurst> pending_;
    std::uint32_t last_number_ = 0;
};

}
