#include "game/skills/spell_sigil.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf::SpellSigil {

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
    const IndicatorTheme* theme = SpellSigil::theme(choice);
    if (!theme) return std::string(ProtoLang::t("indicator_" + std::string(choice)));
    const std::string& name = ProtoLang::pick(theme->name);
    return name.empty() ? theme->name_en : name;
}

bool is_built_in(std::string_view choice) {
    return std::ranges::find(built_in_choices, choice) != built_in_choices.end();
}

bool is_account_theme(std::string_view choice) {
    const IndicatorTheme* theme = SpellSigil::theme(choice);
    return theme && theme->source != "event" && theme->source != "mastery";
}

std::string_view normalize(std::string_view choice) {
    return is_built_in(choice) || theme(choice) ? choice : "auto";
}

}
