#pragma once

#include "paint/bodies/boss_move.hpp"

namespace qf::paint {

ClayModel fenwitch(const BossMove& move);            // bent under all that grows on her
ClayModel ferrier(const BossMove& move);             // he has carried everybody once
ClayModel nequia(const BossMove& move);              // a queen whom only the moon still knows
ClayModel lamplighter(const BossMove& move);         // she is putting the stars out, one by one
ClayModel terravore_colossus(const BossMove& move);  // a hill that eats
ClayModel castellan_rook(const BossMove& move);      // a fortress that wants to be besieged

}
