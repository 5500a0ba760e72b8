#pragma once

#include "paint/toolbox/ramp.hpp"

#include <string>
#include <vector>

// The look of the world's buildings, as data. Their doors and walls must match the floor plans
// (game/land/house_plan.cpp).
namespace qf::paint {

constexpr Ramp plaster{0x4a4058, 0x75666c, 0xa08a78, 0xc9ae88, 0xe8d5a4};
constexpr Ramp house_tiles{0x221b36, 0x3a2a48, 0x5a3a4e, 0x804f50, 0xa87058, 0xd6a270};
constexpr Ramp warm_panes{0xa8452f, 0xe07a35, 0xffb44d, 0xffe08a};

enum class Skin { framed, planks, stones };

// `x` is the left edge, and `up` the height of the lower edge above the ground.
struct Window {
    int x, up, width = 11, height = 10;
};

struct HouseLook {
    float half = 58, depth = 50;  // the walls
    float eave = 46, ridge = 83;  // heights
    bool gable_front = false;     // the ridge runs towards the viewer
    float door = 22, door_half = 11, door_top = 32, door_foot = 3;
    const Ramp* roof_ramp = &house_tiles;
    const Ramp* wall_ramp = &plaster;
    Skin skin = Skin::framed;
    std::vector<Window> windows{};
    std::vector<float> dormers{}, chimneys{};
    bool porch = true;  // a small gable over the door
    float moss = 0.3f;
    const Ramp* cover = nullptr;  // what covers the roof: moss, snow, ash
    const Ramp* light = &warm_panes;
    std::vector<const Ramp*> cloths{};  // hung out under the eaves
    float cloths_from = 0;
    const Ramp* banner = nullptr;  // beside the door
    float firewood = 0;            // the middle of a few logs along the wall; 0 for none
    bool mirrored = false;
};

struct NamedHouse {
    std::string name;  // "annex", "annex_mirrored", "gloamfen/trail_lodge/2"
    HouseLook look;
};

// Every building that can be entered. All but the watch town's own exist in the style of each country where
// they stand, and in several looks, so that neighbours differ.
std::vector<NamedHouse> all_houses();
std::vector<NamedHouse> settlement_houses();  // one of each kind that can be rebuilt

}
