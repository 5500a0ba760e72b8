/*
 * Lets the player choose how a skill's mark looks, with a label, a drop-down and a small preview.
 * Choices that aren't available yet are listed with what they need. A pick is stored through a
 * deed, but the preview and the shown name are settled on construction, so they follow a pick only
 * when the picker is built again.
 */
#include "screens/panels/indicator_picker.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/popup.hpp"
#include "engine/ui/shapes.hpp"
#include "game/lairs/lair_table.hpp"
#include "game/session/deeds/looks.hpp"
#include "view/kit/theme.hpp"
#include "view/signs/spell_mark.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::t;

namespace {

// The first reason that applies wins: a guest lacks an account, then a lair has to be beaten, and
// otherwise the text depends on the theme's source and mastery level.
std::string requirement(const Session& session, std::string_view choice, const IndicatorTheme& theme) {
    if (spell_sigil::is_account_theme(choice) && session.indicators().guest)
        return std::string(t("indicator_account_guest"));
    if (const LairDef* lair = lair_def(theme.lair_id))
        return t("indicator_unlock_event", lang::pick(lair->name));
    return t(fmt::format("indicator_unlock_{}", theme.source), theme.mastery_level);
}

Option option_of(const Session& session, std::string_view choice) {
    const std::string name = spell_sigil::theme_name(choice);
    const IndicatorTheme* theme = spell_sigil::theme(choice);
    // A choice without a theme has no source or requirement to show, so its name is enough.
    if (!theme) return Option(name);
    const std::string_view source = t(fmt::format("indicator_source_{}", theme->source));
    const std::string needs = requirement(session, choice, *theme);
    const bool available = session.indicators().theme_available(session.hunter(), choice);
    // An available choice names its source, and a locked one its requirement.
    return Option(fmt::format("{} · {}", name, available ? source : std::string_view(needs)),
                  fmt::format("{} · {}", source, needs), available);
}

}

IndicatorPicker::IndicatorPicker(Session& session, std::string_view skill, Color tint) {
    named("IndicatorPicker");
    add<Label>(t("indicator_label")).color(theme::dim).align(Placing::fill, Placing::center);
    add_choices(session, std::string(skill));
    const std::string mark =
        spell_sigil::resolve(skill, session.indicators().choice(session.hunter(), skill));
    // Copies the mark and the tint, because drawing happens after the constructor has returned.
    add<Drawing>([mark, tint](Canvas& canvas, Rect at) {
        theme::chip_box(tint, 0.1f).draw(canvas, at);
        draw_spell_mark(canvas, at.center(), 9, mark, tint);
    })
        .named("IndicatorPreview")
        .exactly(26, 24);
}

// The marks of accounts come from the web page around the game. Nobody can earn them here, so only those who
// have them see them.
void IndicatorPicker::add_choices(Session& session, const std::string& skill) {
    std::vector<std::string_view> choices = spell_sigil::choices();
    // Filters before the options are made, so that an option's index also fits the choices kept by
    // the handler.
    std::erase_if(choices, [&](std::string_view choice) {
        return spell_sigil::is_account_theme(choice) && !session.indicators().account_themes.contains(choice);
    });
    const std::string_view equipped = session.indicators().choice(session.hunter(), skill);
    std::vector<Option> options;
    // Stays at the first option if the equipped choice was filtered out.
    int picked = 0;
    for (std::string_view choice : choices) {
        if (choice == equipped) picked = static_cast<int>(options.size());
        options.push_back(option_of(session, choice));
    }
    auto& list = add<DropDown>().named(fmt::format("IndicatorStyle_{}", skill)).min_size(0, 22).wide();
    // The handler owns copies of the skill and the choices but only refers to the session, which
    // has to outlive this control.
    list.options(std::move(options), picked).on_pick([&session, skill, choices](int index) {
        deeds::set_indicator_choice(session, skill, choices[static_cast<std::size_t>(index)]);
    });
    // Shows the equipped theme's bare name, which holds even if that theme isn't among the
    // options.
    list.text(spell_sigil::theme_name(equipped)).shortened();
    list.disabled(!indicators::can_customize(session.hunter(), skill));
}

}
