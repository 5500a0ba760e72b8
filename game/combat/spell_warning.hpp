#pragma once

#include "engine/base/geometry.hpp"
#include "engine/base/ref.hpp"

namespace qf {

class Hunter;
class Stage;

// Ground that a hunter's spell is about to strike: whoever sees it coming may still step out of it. It is a
// value to keep; `is_pending` says whether the spell is still on its way.
struct SpellWarning {
    static constexpr float reaction_s = 0.12f;  // nobody answers sooner after the cast
    static constexpr float lookahead_s = 0.6f;  // nor to what lands later than this
    static constexpr float clearance = 3;       // pixels beyond its reach: where one is safe

    std::uint32_t number = 0;  // which of the caster's
    Ref<Hunter> caster;
    Vec2 point{0, 0}, origin{0, 0};  // where it lands, and where its caster stood
    float radius = 0;
    float duration = 0, remaining = 0;  // seconds from the cast and from now until it lands

    bool is_pending(const Stage& stage) const;  // also when its caster has died meanwhile
};

}
