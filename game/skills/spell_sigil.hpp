#pragma once

#include "engine/text/lang.hpp"

#include <array>
#include <vector>

// The marks that are drawn where a player aims a skill. Players can choose them.
namespace qf {

using SigilPaths = std::vector<std::vector<std::array<float, 2>>>;  // strokes within a circle of radius 1

struct IndicatorTheme {
    std::string source;  // "event": a cleared lair; "mastery": a level; otherwise the player's web account
    std::string lair_id;
    int mastery_level = 0;
    std::string name_en;
    Bilingual name;      // empty if `name_en` is the only one
    std::string accent;  // "rrggbb"
    SigilPaths paths;

    FIELDS(source, lair_id, mastery_level, name_en, name, accent, paths)
};

namespace spell_sigil {

inline constexpr std::array<std::string_view, 4> built_in_choices{"auto", "astral", "thorn", "crown"};

// Skills outside the trees that have a mark, too.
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
std::string_view normalize(std::string_view choice);  // "auto" for unknown choices

// What to draw for a skill: a theme, a mark ("crown"), or a variant of a mark ("ember:1204"). A skill always
// gets the same variant.
std::string resolve(std::string_view skill, std::string_view choice = "auto");
inline constexpr int etchings = 127, orientations = 16;  // variants: patterns of ticks, and their rotations

}

}
