#pragma once

#include "paint/bodies/body.hpp"

// The creatures of the roster. Each function returns the shape for a moment of a clip.
namespace qf::paint {

ClayModel fen_boar(const Moment& moment);
ClayModel serpent(const Moment& moment);
ClayModel golem(const Moment& moment);
ClayModel gloamfen_stalker(const Moment& moment);
ClayModel gloamfen_wisp(const Moment& moment);
ClayModel lost_shade(const Moment& moment);
ClayModel marsh_drake(const Moment& moment);
ClayModel frostwisp(const Moment& moment);
ClayModel vitriolmoth(const Moment& moment);
ClayModel wreck_crab(const Moment& moment);
ClayModel storm_heron(const Moment& moment);
ClayModel star_jelly(const Moment& moment);
ClayModel orun(const Moment& moment);

}
