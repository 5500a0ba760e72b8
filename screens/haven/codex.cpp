/*
 * Shows a page of contents with the catalog of effects, and four subpages behind its buttons.
 * subpage_ decides what title, add_above and fill show, and turn_to changes it, together with the
 * size of the window, before it refreshes. The way back is cancel, for the back button as well as
 * for the player's cancel command. Both the title and the buttons draw on the table links, so a
 * new subpage needs an entry there and a case in fill.
 */
#include "screens/haven/codex.hpp"

#include "engine/app/display.hpp"
#include "engine/base/utf8.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "engine/ui/tabs.hpp"
#include "game/career/contracts.hpp"
#include "game/content/effect_catalog.hpp"
#include "game/content/load.hpp"
#include "screens/haven/expedition_plate.hpp"
#include "screens/journal/hunt_annals_panel.hpp"
#include "screens/journal/hunt_checkpoint_panel.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

// --- contents ---

namespace {

// Loaded at the first call and kept until the program ends, so references into the notes stay
// valid.
const FieldNotes& field_notes() {
    static const FieldNotes notes = load_content<FieldNotes>("bestiary_collections");
    return notes;
}

}

// The text is a function, so that it is looked up whenever it is shown, in the language of that
// moment. A plain string would be made while static objects are set up, before content and
// language are ready.
struct Codex::Link {
    Subpage subpage;
    std::string_view name;
    std::string (*text)();
};

// The effects have no entry, since they are the page of contents itself. title and cancel rely on
// that: a subpage that isn't found here means the player is at the top.
const std::array<Codex::Link, 4> Codex::links{
    {{Subpage::field_notes, "FieldNotes", [] { return pick(field_notes().title); }},
     {Subpage::annals, "OpenHuntAnnals", [] { return std::string(t("annals_species")); }},
     {Subpage::expeditions, "Expeditions", [] { return std::string(t("hv_codex_expeditions")); }},
     {Subpage::checkpoint, "OpenHuntCheckpoint", [] { return std::string(t("checkpoint_title")); }}}};

std::string Codex::title() const {
    // The title follows the chosen tab, so this case comes before the search, which would find the
    // general text of the link.
    if (subpage_ == Subpage::expeditions) return pick(endgame_drops::all()[expedition_].name);
    const auto link = std::ranges::find(links, subpage_, &Link::subpage);
    return link == links.end() || subpage_ == Subpage::checkpoint ? std::string(t("hv_codex_title"))
                                                                  : link->text();
}

void Codex::turn_to(Subpage subpage, std::string_view focus) {
    // title and fill read the expedition at expedition_ without a check, so the subpage must not
    // open while there are none.
    if (subpage == Subpage::expeditions && endgame_drops::all().empty()) return;
    subpage_ = subpage;
    resize(subpage == Subpage::expeditions ? Vec2(normal.x, wide.y) : normal);
    // A message about an address that didn't open belongs to the visit that is ending.
    unopened_.clear();
    refresh({std::string(focus)});
}

// Goes up one level. From a subpage that is the contents, with the focus on the button that led
// there; from the contents, Service decides.
bool Codex::cancel() {
    const auto link = std::ranges::find(links, subpage_, &Link::subpage);
    if (link == links.end()) return Service::cancel();
    turn_to(Subpage::effects, link->name);
    return true;
}

void Codex::add_above(Control& column) {
    if (subpage_ != Subpage::effects) {
        auto& row = column.add<TabRow>(4);
        row.add<Button>(t("hv_codex_title"))
            .named("BackToCodex")
            .wide()
            .min_size(0, button_height)
            .restyle(accent_button(lumen))
            .on_press([this] { cancel(); });
        if (subpage_ == Subpage::expeditions) add_level_tabs(row);
        return;
    }
    note(column, t("hv_codex_note"));
    auto& grid = column.add<Grid>(2);
    // The checkpoint is only offered to a hunter who plays alone. The other links are there for
    // everyone.
    for (const Link& link : links)
        if (link.subpage != Subpage::checkpoint || host.session.plays_alone())
            grid.add<Button>(link.text())
                .named(link.name)
                .wide()
                .min_size(0, button_height)
                .on_press([this, subpage = link.subpage] { turn_to(subpage, "BackToCodex"); });
}

void Codex::fill(Control& rows) {
    constexpr float height = 166;  // of a page that scrolls by itself
    switch (subpage_) {
        case Subpage::effects: return fill_effects(rows);
        case Subpage::field_notes: return fill_field_notes(rows);
        case Subpage::annals: rows.add<HuntAnnalsPanel>(host.session).min_size(0, height); return;
        case Subpage::checkpoint:
            rows.add<HuntCheckpointPanel>(host.session, [this] { host.go_to("haven"); }).min_size(0, height);
            return;
        case Subpage::expeditions: return fill_expedition(rows, endgame_drops::all()[expedition_]);
    }
}

void Codex::fill_effects(Control& rows) {
    for (const EffectGroup& group : effect_catalog().groups) {
        section(rows, utf8::upper(fmt::format("{} ({})", pick(group.name), group.entries.size())));
        for (const EffectEntry& effect : group.entries) {
            // Any status other than "live" counts as planned: the line is dim and says so at its
            // end.
            const bool live = effect.status == "live";
            rows.add<Label>(fmt::format("- {} — {}{}", pick(effect.name), pick(effect.desc),
                                        live ? "" : t("hv_codex_planned")))
                .wrapped()
                .color(live ? pale : dim);
        }
    }
}

// --- the origins of the creatures ---

void Codex::fill_field_notes(Control& rows) {
    if (!unopened_.empty())
        rows.add<Label>(t("hv_codex_no_browser", unopened_)).named("UnopenedSource").wrapped().color(gold);
    // Collections and references have the same form, so one function adds both, the collections
    // first.
    auto add = [&](const FieldNotes::Specimen& known) {
        section(rows, utf8::upper(pick(known.name)));
        // The English text decides whether a line exists, even when another language is shown.
        for (const Bilingual* line : {&known.specimen, &known.fiction})
            if (!line->en.empty()) rows.add<Label>(pick(*line)).wrapped();
        note(rows, pick(known.history));
        add_sources(rows, known.sources);
    };
    std::ranges::for_each(field_notes().collections, add);
    std::ranges::for_each(field_notes().references, add);
}

void Codex::add_sources(Control& rows, std::span<const FieldNotes::Source> sources) {
    for (const FieldNotes::Source& source : sources)
        rows.add<Button>(source.name)
            .named(source.url)
            .tooltip(source.url)
            .min_size(0, button_height)
            .on_press([this, url = source.url] { open_source(url); });
}

void Codex::open_source(const std::string& address) {
    // A failure keeps the address, and the refresh shows it above the notes, so the player can
    // still read it. A success clears an older message.
    unopened_ = host.devices.display.open_address(address) ? "" : address;
    refresh();
}

// --- the legendary expeditions ---

void Codex::add_level_tabs(Control& tabs) {
    const auto drops = endgame_drops::all();
    for (std::size_t i = 0; i < drops.size(); ++i)
        tabs.add<Button>(t("hv_codex_level", drops[i].level))
            .named(drops[i].id)
            .restyle(navigation())
            .choice("expeditions", i == expedition_)
            .wide()
            .min_size(0, button_height)
            .on_press([this, i] {
                // turn_to leaves this index alone, so the subpage opens again at the tab chosen
                // last.
                expedition_ = i;
                refresh();
            });
}

// Finds the one hint that matters now, or an empty text, for which fill_expedition adds no label.
// The order counts: a level that is too low comes first, whatever the state of the contract. At
// level 18, an expedition of level 20 says that 2 levels are missing.
std::string Codex::next_step(const EndgameDrop& drop) const {
    using contracts::State;
    if (hunter().level < drop.level) return t("levels_missing", drop.level - hunter().level);
    const State state = contracts::endgame_contract_state(hunter(), drop.id);
    // The hints below are about the contract, and are left out unless the hunter plays alone.
    if (!host.session.plays_alone()) return {};
    // After the reward is claimed, a repeat is only suggested while the hunter lacks the ornament.
    if (state == State::claimed)
        return std::string(contracts::owns_ornament(hunter(), drop) ? "" : t("endgame_contract_again"));
    // Claimed is dealt with above, so whatever isn't offered here counts as accepted.
    return std::string(t(state == State::offered ? "hunt_expedition_where" : "endgame_contract_accepted"));
}

void Codex::fill_expedition(Control& rows, const EndgameDrop& drop) {
    rows.add<ExpeditionPlate>(drop);
    rows.add<Label>(fmt::format("{}  ·  {}", pick(drop.escort.name), pick(drop.boss.name)))
        .wrapped()
        .color(gold);
    note(rows, pick(drop.brief));
    rows.add<Label>(fmt::format("{} · {}", pick(drop.gear.name), pick(drop.cosmetic.name)))
        .wrapped()
        .color(lumen);
    const std::string next = next_step(drop);
    if (!next.empty()) rows.add<Label>(next).wrapped().color(gold);
}

}
