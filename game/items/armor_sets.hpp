#pragma once

#include "game/items/armor_appearance.hpp"
#include "game/items/item_tables.hpp"

// What the worn pieces of a set give together. It depends only on the equipment, and is calculated again
// whenever that changes.
namespace qf {

// The sums, by stat, of what passive skills and armour sets change.
class ModifierTotals {
public:
    double& operator[](SkillStat stat) { return sums_[static_cast<std::size_t>(stat)]; }
    double operator[](SkillStat stat) const { return sums_[static_cast<std::size_t>(stat)]; }

private:
    std::array<double, words<SkillStat>.size()> sums_{};
};

namespace items {

// Ignores gear in a slot that isn't its own.
std::string_view equipped_armor_base(const Equipment& equipment, GearSlot slot);
const ArmorSetDef* armor_set_of(const ItemRecord& item);  // null if it belongs to none
int armor_set_count(const ArmorSetDef& set, const Equipment& equipment);

ModifierTotals armor_set_modifiers(const Equipment& equipment);
ByKey<double> armor_set_skill_damage(const Equipment& equipment);  // percent by skill
ArmorAppearance armor_appearance(const Equipment& equipment);

}

}
