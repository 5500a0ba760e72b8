#pragma once

#include "engine/base/geometry.hpp"
#include "engine/base/ref.hpp"

namespace qf {

class Hunter;
class Stage;

// Ground that a hunter's spell is about to strike, so that creatures can step out of it. This is a copy that
// may be kept; `is_pending` tells whether the spell has yet to land.
struct SpellWarning {
    static constexpr float reaction_s = 0.12f;  // creatures notice a spell only this long after the cast,
    static constexpr float lookahead_s = 0.6f;  // and only if it lands within this time
    static constexpr float clearance = 3;       // safe distance from its edge, in pixels

    std::uint32_t number = 0;  // counted per caster
    Ref<Hunter> caster;
    Vec2 point{0, 0}, origin{0, 0};  // where it lands, and where the caster stood
    float radius = 0;
    float duration = 0, remaining = 0;  // seconds from the cast and from now until it lands

    bool is_pending(const Stage& stage) const;  // true even if the caster has died
};

}
