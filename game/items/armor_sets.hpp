#pragma once

#include "game/items/armor_appearance.hpp"
#include "game/items/item_tables.hpp"

// What worn pieces of one set give together. All of it follows from the equipment alone, so it is reckoned
// anew whenever that changes.
namespace qf {

// Sums of what passive skills and armour sets change, by stat.
class ModifierTotals {
public:
    double& operator[](SkillStat stat) { return sums_[static_cast<std::size_t>(stat)]; }
    double operator[](SkillStat stat) const { return sums_[static_cast<std::size_t>(stat)]; }

private:
    std::array<double, words<SkillStat>.size()> sums_{};
};

namespace items {

// Gear counts only in its own slot.
std::string_view equipped_armor_base(const Equipment& equipment, GearSlot slot);
const ArmorSetDef* armor_set_of(const ItemRecord& item);  // null: it belongs to none
int armor_set_count(const ArmorSetDef& set, const Equipment& equipment);

ModifierTotals armor_set_modifiers(const Equipment& equipment);
ByKey<double> armor_set_skill_damage(const Equipment& equipment);  // percent by skill
ArmorAppearance armor_appearance(const Equipment& equipment);

}

}
