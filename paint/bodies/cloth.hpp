#pragma once

#include "paint/bodies/hunter.hpp"

namespace qf::paint {

// Cloth hanging from the shoulders, from the far side to the near one: strips that are blended into one
// another, so that folds have depth. The last piece of every strip is the hem.
void hang_cape(ClayModel& model, Vec3 from, Vec3 forward, Vec3 side, const Cape& cape, const Clay& cloth,
               const Clay* hem = nullptr);

}
