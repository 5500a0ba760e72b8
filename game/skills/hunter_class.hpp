#pragma once

#include "engine/base/color.hpp"
#include "engine/records/fields.hpp"

// The six classes of hunters: everything that sets them apart, except for their skills.
namespace qf {

WORDS(ClassKit, melee, mage, rogue, archer);

WORDS(ClassFx, (none, ""), ignite, chill);  // what basic attacks can apply

WORDS(DashStyle, ghost, landing, smear);  // what a dash leaves behind: an afterimage, a dent, a streak

struct HunterClass {
    std::string_view id, name;  // the name is the key of a text
    ClassKit kit = ClassKit::melee;
    ClassFx fx = ClassFx::none;
    double hp = 1, damage = 1, skill = 1;       // factors on the values of every hunter
    double fire_bonus = 0, crit = 0, move = 0;  // added to them
    double strike = 1, basic = 1;               // damage factors: of the weapon, and of basic attacks alone
    float interval_s = 0.28f;                   // of basic attacks
    float arc_deg = 110, reach_tiles = 2.2f, innate_cd_s = 4;
    float cloth_hue = -20;  // of dyed cloth, in degrees
    Color tint = {};        // of the body
    DashStyle dash = DashStyle::ghost;
    bool has_mantle = true;

    bool shoots() const { return kit == ClassKit::mage || kit == ClassKit::archer; }
};

inline constexpr std::array<std::string_view, 6> class_ids{"core.class.reaver",      "core.class.emberkin",
                                                           "core.class.frostbinder", "core.class.mage",
                                                           "core.class.rogue",       "core.class.archer"};
inline constexpr std::string_view default_class = class_ids[0];

extern const std::array<HunterClass, class_ids.size()> hunter_classes;  // in the same order
const HunterClass& hunter_class(std::string_view id);                   // the reaver for unknown ids

}
