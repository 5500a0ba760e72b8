#include "screens/character/companion_cards.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "engine/ui/text_field.hpp"
#include "game/session/deeds/companions.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::t;

std::string CompanionCards::details_of(std::int64_t uid) { return fmt::format("CompanionDetails_{}", uid); }

Control& CompanionCards::add_list() {
    return add<Panel>().variation("InsetPanel").add<Scroll>().named("Companions").add<Column>(4);
}

void CompanionCards::add_card(Control& rows, const CompanionCard& card) {
    constexpr Vec2 portrait(40, 34);
    auto& plate = rows.add<Panel>()
                      .named(fmt::format("Companion_{}", card.uid))
                      .restyle([&](Look& look) {
                          look.box[State::normal] = chip_box(card.chosen ? lumen : ember_dim, 0.06f);
                      })
                      .add<Column>(3);
    auto& row = plate.add<Row>(6);
    row.add<TextureRect>(card.portrait, TextureRect::Fit::whole)
        .tint(card.tint)
        .exactly(portrait.x, portrait.y)
        .tooltip(card.kind_name);
    add_facts(row.add<Column>(0).wide(), card);
    add_buttons(row, card);
    if (!open_.contains(card.uid)) return;
    if (card.more_details) card.more_details(plate);
    add_nickname(plate, card);
}

// A creature with a name of its own also shows its kind.
void CompanionCards::add_facts(Control& rows, const CompanionCard& card) {
    rows.add<Label>(card.name).wrapped().color(gold);
    if (!card.nickname.empty() || !card.status().empty())
        rows.add<Drawing>([status = card.status, kind = card.nickname.empty() ? "" : card.kind_name](
                              Canvas& canvas, Rect at) {
                const std::string now = status();
                const std::string_view between = kind.empty() || now.empty() ? "" : " · ";
                const TextStyle style{.size = size_body, .color = pale};
                canvas.text(shortened(fmt::format("{}{}{}", kind, between, now), style, at.size.x),
                            {at.pos.x, at.pos.y + metrics(style).ascent}, style);
            })
            .named(fmt::format("CompanionStatus_{}", card.uid))
            .min_size(0, metrics({.size = size_body}).line_height);
    rows.add<Label>(card.facts).wrapped().color(lumen);
}

void CompanionCards::add_buttons(Control& row, const CompanionCard& card) {
    auto& buttons = row.add<Row>(3).align(ui::Placing::fill, ui::Placing::center);
    buttons.add<Button>(t(card.details))
        .named(details_of(card.uid))
        .restyle(navigation(4))
        .min_size(0, 20)
        .toggles(open_.contains(card.uid))
        .on_press([this, uid = card.uid] {
            if (!open_.erase(uid)) open_.insert(uid);
            refresh();
        });
    if (!card.act) return;
    buttons.add<Button>(t(card.action))
        .named(fmt::format("CompanionAction_{}", card.uid))
        .min_size(0, 20)
        .disabled(!card.able)
        .on_press(card.act);
}

void CompanionCards::add_nickname(Control& rows, const CompanionCard& card) {
    constexpr std::size_t longest = 24;
    const std::string field = fmt::format("Nickname_{}", card.uid);
    auto& row = rows.add<Row>(4);
    row.add<TextField>(card.nickname)
        .at_most(longest)
        .placeholder(t("companion_nickname"))
        .on_submit([this, uid = card.uid](const std::string& nickname) { rename(uid, nickname); })
        .named(field)
        .min_size(90)
        .wide();
    row.add<Button>(t("companion_rename"))
        .named(fmt::format("Rename_{}", card.uid))
        .min_size(0, 20)
        .on_press([this, uid = card.uid, field] { rename(uid, find<TextField>(field)->text()); });
}

void CompanionCards::rename(std::int64_t uid, std::string_view nickname) {
    if (deeds::rename_companion(session_, uid, nickname)) refresh();
}

}
