#pragma once

#include "paint/bodies/boss_move.hpp"

namespace qf::paint {

ClayModel fenwitch(const BossMove& move);            // bent under all that grows on her
ClayModel nequia(const BossMove& move);              // a queen whom only the moon still knows
ClayModel terravore_colossus(const BossMove& move);  // a hill that eats

}
