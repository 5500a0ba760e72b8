/*
 * Puts a townsman on nobody's side while the nearest hunter stands indoors, and otherwise, even
 * with no hunter at all, on the creatures' side.
 */
#include "game/settlements/shielding_walls.hpp"

#include "game/stage/stage.hpp"

namespace qf {

void shield_from_indoor_hunters(Body& townsman) {
    Stage& stage = townsman.stage();
    const Body* hunter = stage.hunters.nearest(townsman.place);
    const bool is_indoors = hunter && stage.world.leads_out_of_house(hunter->place, townsman.place);
    stage.change_side(townsman, is_indoors ? Side::nobody : Side::creatures);
}

}
