#pragma once

#include "paint/bodies/boss_move.hpp"

namespace qf::paint {

ClayModel fenwitch(const BossMove& move);   // bent under all that grows on her
ClayModel ember_hag(const BossMove& move);  // her sisters, by what they cook with
ClayModel frost_hag(const BossMove& move);
ClayModel dusk_hag(const BossMove& move);
ClayModel bramble_witch(const BossMove& move);       // the hedge came along when she moved out
ClayModel lace_witch(const BossMove& move);          // nobody has seen who makes it
ClayModel nequia(const BossMove& move);              // a queen whom only the moon still knows
ClayModel terravore_colossus(const BossMove& move);  // a hill that eats
ClayModel frozen_colossus(const BossMove& move);     // a summit that came down to look
ClayModel molten_colossus(const BossMove& move);     // an oven that walks, with its chimneys
ClayModel ruined_colossus(const BossMove& move);     // a temple that nobody kneels in any more
ClayModel lamplighter(const BossMove& move);         // carries home every star that nobody will come back to
ClayModel ferrier(const BossMove& move);             // his boat sank under him, so now he carries it
ClayModel cliffmother(const BossMove& move);         // an overhang that looks out from under itself
ClayModel last_meridian(const BossMove& move);       // a sundial that got up when the hour didn't change
ClayModel castellan(const BossMove& move);           // a keep that got up and went to look for a siege

}
