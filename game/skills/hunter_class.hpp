#pragma once

#include "engine/base/color.hpp"
#include "engine/records/fields.hpp"

// The six classes of hunters: all that makes one another than the next, but for its skills.
namespace qf {

WORDS(ClassKit, melee, mage, rogue, archer);

enum class ClassFx : std::uint8_t { none, ignite, chill };  // what basic attacks may leave on a body
template <>
inline constexpr std::array<std::string_view, 3> words<ClassFx>{"", "ignite", "chill"};

WORDS(DashStyle, ghost, landing, smear);  // what a dash leaves of the body: itself, a dent, a streak

struct HunterClass {
    std::string_view id, name;  // the name is the same in every language, or the key of its text
    ClassKit kit = ClassKit::melee;
    ClassFx fx = ClassFx::none;
    double hp = 1, damage = 1, skill = 1;       // times what every hunter has
    double fire_bonus = 0, crit = 0, move = 0;  // added to it
    double strike = 1, basic = 1;               // how hard its weapon hits, and that of basic attacks alone
    float interval_s = 0.28f;                   // of basic attacks
    float arc_deg = 110, reach_tiles = 2.2f, innate_cd_s = 4;
    float cloth_hue = -20;  // degrees, of what is dyed
    Color tint = {};        // of its body
    DashStyle dash = DashStyle::ghost;
    bool has_mantle = true;

    bool shoots() const { return kit == ClassKit::mage || kit == ClassKit::archer; }
};

inline constexpr std::array<HunterClass, 6> hunter_classes{{
    {.id = "core.class.reaver", .name = "Reaver", .dash = DashStyle::landing},
    {.id = "core.class.emberkin",
     .name = "Emberkin",
     .fx = ClassFx::ignite,
     .hp = 0.9,
     .fire_bonus = 12,
     .cloth_hue = 0,
     .tint = {1.15f, 0.9f, 0.8f}},
    {.id = "core.class.frostbinder",
     .name = "Frostbinder",
     .fx = ClassFx::chill,
     .hp = 1.15,
     .damage = 0.92,
     .cloth_hue = 200,
     .tint = {0.85f, 0.95f, 1.15f}},
    {.id = "core.class.mage",
     .name = "Gloam Mage",
     .kit = ClassKit::mage,
     .hp = 0.8,
     .skill = 1.15,
     .basic = 0.9,
     .interval_s = 0.55f,
     .innate_cd_s = 5,
     .cloth_hue = 270},
    {.id = "core.class.rogue",
     .name = "Veilblade",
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

inline constexpr std::string_view default_class = hunter_classes[0].id;

inline constexpr auto class_ids = [] {
    std::array<std::string_view, hunter_classes.size()> ids;
    for (std::size_t i = 0; i < ids.size(); ++i) ids[i] = hunter_classes[i].id;
    return ids;
}();

constexpr const HunterClass& hunter_class(std::string_view id) {  // a reaver for ids that none has
    for (const HunterClass& known : hunter_classes)
        if (known.id == id) return known;
    return hunter_classes[0];
}

}
