#pragma once

#include "paint/bodies/boss_move.hpp"

namespace qf::paint {

ClayModel fenwitch(const BossMove& move);   // bent under the plants that grow on her
ClayModel ember_hag(const BossMove& move);  // her sisters, in other colours
ClayModel frost_hag(const BossMove& move);
ClayModel dusk_hag(const BossMove& move);
ClayModel bramble_witch(const BossMove& move);       // in a hedge
ClayModel lace_witch(const BossMove& move);          // in a veil of lace
ClayModel nequia(const BossMove& move);              // a queen under a crescent moon
ClayModel terravore_colossus(const BossMove& move);  // a hill with a mouth
ClayModel frozen_colossus(const BossMove& move);     // a snowy summit
ClayModel molten_colossus(const BossMove& move);     // a walking oven with its chimneys
ClayModel ruined_colossus(const BossMove& move);     // an abandoned temple
ClayModel lamplighter(const BossMove& move);         // carries lanterns with the stars that she put out
ClayModel ferrier(const BossMove& move);             // carries his boat on his back
ClayModel cliffmother(const BossMove& move);         // an overhanging cliff with a face below its edge
ClayModel last_meridian(const BossMove& move);       // a walking sundial
ClayModel castellan(const BossMove& move);           // a walking keep

}
