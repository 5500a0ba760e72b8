#pragma once

#include "game/combat/spell_warning.hpp"

#include <optional>

namespace qf {

class Creature;

// How a creature steps out of the ground that a hunter's spell is about to strike: on foot, and only when it
// sees the spell in time and gets away before it lands. The rim can be escaped, the heart can't.
class Sidestep {
public:
    // Where it steps to, until the spell has landed; nothing when no spell makes it move.
    std::optional<Vec2> exit(const Creature& who, float speed);

private:
    std::optional<SpellWarning> escaped_;
    Vec2 exit_{0, 0};
};

}
