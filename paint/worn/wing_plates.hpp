#pragma once

#include "paint/toolbox/toolbox.hpp"

// One wing, painted flat in its own plane: x points away from the hinge, y points up.
namespace qf::paint {

struct WingDab {
    Ramp ramp;  // empty: the wing isn't there
    float level = 0;
    bool glows = false;
};
// `light` is the direction that the light comes from, in the same plane.
using WingPlate = std::function<WingDab(Vec2 place, Vec2 light)>;

struct WingMaterial {
    Ramp ramp;
    bool glows = false;
};

enum class Blade { feather, shard };
WingPlate bladed_wing(Blade blade, WingMaterial blades, WingMaterial tips, WingMaterial coverts);
WingPlate hide_wing(WingMaterial skin, WingMaterial bones, WingMaterial edge);
WingPlate moth_wing(WingMaterial wing, WingMaterial edge, WingMaterial eyes);
WingPlate sail_wing(WingMaterial cloth, WingMaterial spars, WingMaterial patches);

}
