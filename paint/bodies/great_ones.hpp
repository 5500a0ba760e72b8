#pragma once

#include "paint/bodies/boss_move.hpp"

namespace qf::paint {

ClayModel fenwitch(const BossMove& move);            // bent under all that grows on her
ClayModel nequia(const BossMove& move);              // a queen whom only the moon still knows
ClayModel terravore_colossus(const BossMove& move);  // a hill that eats
ClayModel lamplighter(const BossMove& move);         // carries home every star that nobody will come back to
ClayModel ferrier(const BossMove& move);             // his boat sank under him, so now he carries it
ClayModel castellan(const BossMove& move);           // a keep that got up and went to look for a siege

}
