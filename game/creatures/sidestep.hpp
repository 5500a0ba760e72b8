#pragma once

#include "game/combat/spell_warning.hpp"

#include <optional>

namespace qf {

class Creature;

// How a creature steps out of the area that a hunter's spell is about to strike: on foot, and only if it sees
// the spell in time and can get out before it lands. It can escape from the rim, but not from the middle.
class Sidestep {
public:
    // Returns where it steps to until the spell has landed, or nothing if there is no spell to avoid.
    std::optional<Vec2> exit(const Creature& who, float speed);

private:
    std::optional<SpellWarning> escaped_;
    Vec2 exit_{0, 0};
};

}
