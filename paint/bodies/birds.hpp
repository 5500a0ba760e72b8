#pragma once

#include "paint/bodies/body.hpp"

namespace qf::paint {

ClayModel gloam_eagle(const Moment& moment);
ClayModel gloam_strider(const Moment& moment);

}
