#include "game/skills/spell_sigil.hpp"

#include "engine/base/hash.hpp"
#include "game/content/load.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf::spell_sigil {

namespace {

constexpr StandaloneMark signatures[] = {
    {"gm_starfall_rupture", "rupture"}, {"gm_meteor_shower", "shower"},
    {"gm_veil_of_moths", "veil"},       {"gm_unravel", "thorn"},
    {"gm_umbral_coil", "whirl"},
};

struct Family {
    std::string_view prefix, mark;
};
constexpr Family families[] = {{"gm", "astral"}, {"rv", "cleave"}, {"em", "ember"},
                               {"fb", "rime"},   {"vb", "veil"},   {"ar", "arrow"}};

}

const Themes& themes() {
    static const Themes table = load_content<Themes>("hunt_indicator_themes");
    return table;
}

const IndicatorTheme* theme(std::string_view id) {
    auto found = std::ranges::find(themes(), id, &Themes::value_type::first);
    return found == themes().end() ? nullptr : &found->second;
}

std::vector<std::string_view> choices() {
    std::vector<std::string_view> all(built_in_choices.begin(), built_in_choices.end());
    for (const auto& [id, theme] : themes()) all.push_back(id);
    return all;
}

std::string theme_name(std::string_view choice) {
    const IndicatorTheme* theme = spell_sigil::theme(choice);
    if (!theme) return std::string(lang::t("indicator_" + std::string(choice)));
    const std::string& name = lang::pick(theme->name);
    return name.empty() ? theme->name_en : name;
}

bool is_built_in(std::string_view choice) {
    return std::ranges::find(built_in_choices, choice) != built_in_choices.end();
}

bool is_account_theme(std::string_view choice) {
    const IndicatorTheme* theme = spell_sigil::theme(choice);
    return theme && theme->source != "event" && theme->source != "mastery";
}

std::string_view normalize(std::string_view choice) {
    return is_built_in(choice) || theme(choice) ? choice : "auto";
}

std::string resolve(std::string_view skill, std::string_view choice) {
    choice = normalize(choice);
    if (choice != "auto" || skill.empty()) return std::string(choice == "auto" ? "" : choice);
    for (const StandaloneMark& own : standalone_marks)
        if (own.skill == skill) return std::string(own.mark);
    for (const StandaloneMark& own : signatures)
        if (own.skill == skill) return std::string(own.mark);
    const auto family = std::ranges::find(families, skill.substr(0, skill.find('_')), &Family::prefix);
    const std::string_view mark = family == std::end(families) ? "astral" : family->mark;
    return fmt::format("{}:{}", mark, 1 + hash32(skill) % (etchings * orientations));
}

}
