/*
 * Works out what worn set pieces give: stat changes, skill damage and looks. Counts are taken anew
 * from the equipment, and gear in a slot that isn't its own drops out in equipped_armor_base. Both
 * bonus sums go through visit_active_bonuses; armor_appearance walks the sets itself, because it
 * also needs the single pieces.
 */
#include "game/items/armor_sets.hpp"

#include "game/items/named_gear.hpp"

namespace qf::items {

// Thresholds add up: with four pieces worn, a bonus for two and one for four are both visited.
template <class Visit>
static void visit_active_bonuses(const Equipment& equipment, Visit visit) {
    for (const ArmorSetDef& set : armor_sets()) {
        int worn = armor_set_count(set, equipment);
        for (const SetBonus& bonus : set.bonuses)
            if (worn >= bonus.count) visit(bonus);
    }
}

const ArmorSetDef* armor_set_of(const ItemRecord& item) {
    // A word that names no gear slot leaves `slot` empty, which matches no set.
    const auto slot = from_word<GearSlot>(item.slot);
    const auto set = std::ranges::find_if(armor_sets(), [&](const ArmorSetDef& each) {
        return slot && each.pieces.contains(*slot) && each.pieces.at(*slot) == item.base_id;
    });
    return set == armor_sets().end() ? nullptr : &*set;
}

// The view refers to the item in `equipment`, so it must not outlive that item or a change to it.
std::string_view equipped_armor_base(const Equipment& equipment, GearSlot slot) {
    const ItemRecord& item = equipment[slot];
    return item.slot == word_of(slot) ? std::string_view(item.base_id) : std::string_view();
}

int armor_set_count(const ArmorSetDef& set, const Equipment& equipment) {
    int worn = 0;
    for (const auto& [slot, base_id] : set.pieces) worn += equipped_armor_base(equipment, slot) == base_id;
    return worn;
}

ModifierTotals armor_set_modifiers(const Equipment& equipment) {
    ModifierTotals totals;
    visit_active_bonuses(equipment, [&](const SetBonus& bonus) {
        for (const StatMod& mod : bonus.stat_mods) totals[mod.stat] += mod.value;
    });
    return totals;
}

ByKey<double> armor_set_skill_damage(const Equipment& equipment) {
    ByKey<double> percents;
    visit_active_bonuses(equipment, [&](const SetBonus& bonus) {
        for (const auto& [skill, percent] : bonus.skill_damage_pct) percents[skill] += percent;
    });
    return percents;
}

ArmorAppearance armor_appearance(const Equipment& equipment) {
    ArmorAppearance appearance;
    for (const ArmorSetDef& set : armor_sets()) {
        int worn = armor_set_count(set, equipment);
        // Pieces show even when too few are worn for a bonus.
        for (const auto& [slot, base_id] : set.pieces)
            if (equipped_armor_base(equipment, slot) == base_id)
                appearance.pieces[slot] = content_key(base_id);
        // Several active bonuses of one set write the same entry; its value is the number worn,
        // not the threshold.
        for (const SetBonus& bonus : set.bonuses)
            if (worn >= bonus.count) appearance.effects[std::string(content_key(set.id))] = worn;
    }
    for (std::size_t slot = 0; slot < gear_slot_count; ++slot) {
        const ItemRecord& item = equipment.worn[slot];
        if (item.slot != words<GearSlot>[slot]) continue;
        // An item adds at most one entry, and its variant comes before its visual.
        if (prestige_source(item))
            appearance.prestige.push_back(*item.prestige_variant);
        else if (dragon_legendary_source(item))
            appearance.prestige.push_back(*item.prestige_visual);
    }
    return appearance;
}

}
