#pragma once

#include "paint/bodies/hunter.hpp"

namespace qf::paint {

struct Grip {
    Vec3 hand, along;  // where the weapon points
    Vec3 free_hand{0};
    bool drawn = false;  // the free hand holds the string
};
void weapon(ClayModel& model, Weapon kind, const Grip& grip, const Clay& magic);

}
