#pragma once

#include "engine/ui/label.hpp"
#include "game/hunter/hunter_stats.hpp"
#include "game/items/derived_stats.hpp"

// Describes a skill or a passive: in plain words, and with the numbers of one hunter. The character panel and
// the choice of first skills both use it.
namespace qf::skill_card {

enum class Length : std::uint8_t { brief, whole };

// Adds everything below the name. `stats` are the hunter's.
void add(ui::Control& rows, const BuildSource& hunter, const HunterStats& stats, const SkillDef& node,
         Length length);

std::string description(const SkillDef& skill);  // "Cuts everyone in an arc..."
std::string numbers(const HunterStats& stats, const SkillDef& as_cast, Length length);  // "34 damage · ..."
std::string gains(const SkillDef& node, int rank = 1);  // "+5% skill damage · ..."
std::string tooltip(const BuildSource& hunter, const HunterStats& stats, const SkillDef& node);

// What learning it, or one more rank, would change for the hunter: "Health 412 → 430".
std::vector<std::string> changes(const BuildSource& hunter, const SkillDef& node);
std::vector<std::string> changes(const DerivedStats& now, const DerivedStats& then);

ui::Label& add_chip(ui::Control& row, std::string_view text, Color color, std::string_view tip = "");

}
