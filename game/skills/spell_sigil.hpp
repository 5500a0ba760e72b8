#pragma once

#include "engine/text/lang.hpp"

#include <array>
#include <vector>

// The marks of skills: what a player may choose to see where a skill is aimed.
namespace qf {

using SigilPaths = std::vector<std::vector<std::array<float, 2>>>;  // strokes within a circle of radius 1

struct IndicatorTheme {
    std::string source;  // "event": a lair cleared; "mastery": a level; else the player's account on the web
    std::string lair_id;
    int mastery_level = 0;
    std::string name_en;
    Bilingual name;      // where it has one beside `name_en`
    std::string accent;  // "rrggbb"
    SigilPaths paths;

    FIELDS(source, lair_id, mastery_level, name_en, name, accent, paths)
};

namespace spell_sigil {

inline constexpr std::array<std::string_view, 4> built_in_choices{"auto", "astral", "thorn", "crown"};

// Skills of no tree that have a mark all the same.
struct StandaloneMark {
    std::string_view skill, mark;
};
inline constexpr std::array<StandaloneMark, 6> standalone_marks{{
    {"innate_shadow_rend", "cleave"},
    {"innate_frost_nova", "rime"},
    {"innate_fan_of_knives", "fan"},
    {"innate_whirlwind", "whirl"},
    {"innate_threefold_shot", "fan"},
    {"guild.skill.standard_strike", "standard"},
}};

using Themes = std::vector<std::pair<std::string, IndicatorTheme>>;
const Themes& themes();
const IndicatorTheme* theme(std::string_view id);
std::vector<std::string_view> choices();  // built-in ones first
std::string theme_name(std::string_view choice);

bool is_built_in(std::string_view choice);
bool is_account_theme(std::string_view choice);
std::string_view normalize(std::string_view choice);  // "auto" for what is no choice

// What to draw for a skill: a theme, a mark ("crown"), or a mark in one of its variants ("ember:1204"), of
// which a skill always has the same one.
std::string resolve(std::string_view skill, std::string_view choice = "auto");
inline constexpr int etchings = 127, orientations = 16;  // variants: each pattern of ticks, turned each way

}

}
