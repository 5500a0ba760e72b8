#include "game/skills/hunter_class.hpp"

#include <algorithm>

namespace qf {

constexpr std::array<HunterClass, class_ids.size()> hunter_classes{{
    {.id = "core.class.reaver", .name = "class_reaver", .dash = DashStyle::landing},
    {.id = "core.class.emberkin",
     .name = "class_emberkin",
     .fx = ClassFx::ignite,
     .hp = 0.9,
     .fire_bonus = 12,
     .cloth_hue = 0,
     .tint = {1.15f, 0.9f, 0.8f}},
    {.id = "core.class.frostbinder",
     .name = "class_frostbinder",
     .fx = ClassFx::chill,
     .hp = 1.15,
     .damage = 0.92,
     .cloth_hue = 200,
     .tint = {0.85f, 0.95f, 1.15f}},
    {.id = "core.class.mage",
     .name = "class_mage",
     .kit = ClassKit::mage,
     .hp = 0.8,
     .skill = 1.15,
     .basic = 0.9,
     .interval_s = 0.55f,
     .innate_cd_s = 5,
     .cloth_hue = 270},
    {.id = "core.class.rogue",
     .name = "class_rogue",
     .kit = ClassKit::rogue,
     .hp = 0.85,
     .crit = 10,
     .move = 0.1,
     .strike = 0.8,
     .interval_s = 0.18f,
     .arc_deg = 60,
     .reach_tiles = 1.8f,
     .innate_cd_s = 4.5f,
     .cloth_hue = 168,
     .dash = DashStyle::smear},
    {.id = "core.class.archer",
     .name = "class_archer",
     .kit = ClassKit::archer,
     .hp = 0.9,
     .basic = 0.9,
     .interval_s = 0.42f,
     .innate_cd_s = 4.5f,
     .cloth_hue = 86,
     .tint = {0.91f, 1.03f, 0.77f},
     .has_mantle = false},
}};

static_assert(std::ranges::equal(hunter_classes, class_ids, {}, &HunterClass::id));

const HunterClass& hunter_class(std::string_view id) {
    auto known = std::ranges::find(hunter_classes, id, &HunterClass::id);
    return known == hunter_classes.end() ? hunter_classes[0] : *known;
}

}
