#pragma once

#include "game/career/rewards.hpp"
#include "game/content/creature_entry.hpp"

namespace qf {

// What the great dragons drop: named gear with an enchant of its own, their spell, and sometimes an egg.
struct DragonGift : CreatureGear {
    Enchant enchant;
    RewardSkillRecord skill;
    double egg_chance = 0;

    static void fields(auto& field, auto& gift) {
        CreatureGear::fields(field, gift);
        field("enchant", gift.enchant);
        field("skill", gift.skill);
        field("egg_chance", gift.egg_chance);
    }
};

const std::vector<std::pair<std::string, DragonGift>>& dragon_gifts();  // dragon_inheritance.json, by species
const DragonGift* dragon_gift(std::string_view species);                // null if it is no great dragon

}
