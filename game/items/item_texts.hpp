#pragma once

#include "game/items/item_tables.hpp"

// The texts about an item, line by line, in the player's language.
namespace qf::items {

Bilingual item_names(const ItemRecord& item);
std::string item_name(const ItemRecord& item);
std::string stat_unit(std::string_view stat);  // follows a number without a space: " Damage", "% speed"
std::string attack_burn_text(const AttackBurn& burn);

// Where a rare ornament comes from. Empty for ordinary gear.
std::vector<std::string> prestige_lines(const ItemRecord& item);

// The set that an item belongs to, how many pieces are worn, and the bonuses for that class ("": for all
// classes). `preview`: the item is only tried on.
std::vector<std::string> armor_set_lines(const ItemRecord& item, const Equipment& equipment,
                                         std::string_view class_id = "", bool preview = false);

std::vector<std::string> describe(const ItemRecord& item, const Equipment& equipment = {},
                                  std::string_view class_id = "");

}
