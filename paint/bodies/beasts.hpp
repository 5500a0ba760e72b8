#pragma once

#include "paint/bodies/body.hpp"

// The creatures of the roster, each a shape for any moment of its clips.
namespace qf::paint {

ClayModel fen_boar(const Moment& moment);

}
