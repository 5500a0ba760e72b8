#include "screens/lairs/lair_menu.hpp"

#include "engine/canvas/canvas.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "game/content/lair_rooms.hpp"
#include "game/lairs/lair_table.hpp"
#include "screens/lairs/artifact_card.hpp"
#include "screens/panels/world_frame.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

LairMenu::LairMenu(const ScreenNeeds& needs, LairCollection& collection)
    : needs_(needs), collection_(collection) {
    collection.read_again();
    if (needs.session.player_name() == accounts::lair_visitor) needs.session.leave_character();
    controls.root().add<WorldFrame>("lairs/hall/seen", Color(0xffffff));
    auto& rows = controls.root()
                     .add<Panel>()
                     .anchored(Anchor::point({0.5f, 0.5f}, {0, 0}))
                     .exactly(540, 344)
                     .add<Column>(5);
    auto& heading = rows.add<Row>();
    heading.add<Label>(t("lm_title")).variation("Title").wide();
    heading.add<Button>(t("opt_back")).named("Back").min_size(64, 23).on_press([this] { go_home(); });
    rows.add<Label>(t("lm_tagline")).color(dim).wrapped();
    add_actions(rows);
    rows.add<Label>().named("Problem").color(bad).wrapped().hidden();
    rows.add<Separator>();
    add_lairs(rows);
    add_artifacts(rows);
    controls.focus("Explore");
}

void LairMenu::add_actions(Control& rows) {
    auto& ways = rows.add<Row>(6);
    ways.add<Button>(t("lm_explore_action"), "PrimaryButton")
        .named("Explore")
        .tooltip(t("lm_explore"))
        .wide()
        .min_size(0, button_height)
        .on_press([this] { explore(); });
    ways.add<Button>(t("lm_practice_action"))
        .named("Practice")
        .tooltip(t("lm_practice"))
        .wide()
        .min_size(0, button_height)
        .on_press([this] { enter_hall(); });
}

// The tour has a hunter and a world of its own.
void LairMenu::explore() {
    if (log_in(accounts::lair_visitor)) go("tour");
}

// The last hunter played fights there.
void LairMenu::enter_hall(const std::string& rush_in) {
    const std::optional<SaveListRow> last = accounts::last_played();
    if (!needs_.session.logged_in() && !log_in(last ? std::string_view(last->name) : accounts::lair_visitor))
        return;
    rush_in.empty() ? go("trial") : go("trial", rush_in);
}

bool LairMenu::log_in(std::string_view name) {
    const Answer entered = needs_.session.login(name, {.class_id = needs_.session.class_id()});
    if (!entered) controls.root().find<Label>("Problem")->text(entered.problem).show();
    return static_cast<bool>(entered);
}

// If the hunter couldn't be saved, the title says so.
void LairMenu::go_home() {
    needs_.session.leave_character();
    go("title");
}

// --- the lairs ---

void LairMenu::add_lairs(Control& rows) {
    rows.add<Label>(t("lm_rush_header")).color(gold).wrapped();
    auto& list = rows.add<Panel>()
                     .variation("InsetPanel")
                     .tall()
                     .add<Scroll>()
                     .named("Lairs")
                     .min_size(0, 65)
                     .add<Grid>(3, 8, 6);
    for (const PlayableLair& lair : lair_chapter().playable.lairs) add_lair(list, lair);
}

// Shows a part of the lair's deepest room, which is dark until the lair has been cleared.
static void add_view(Control& rows, const LairDef& lair, bool dark) {
    constexpr float high = 50, above = 38 + lair_rim;  // shows the far wall and what hangs on it
    const int deepest = static_cast<int>(lair.rooms.size()) - 1;
    const float middle = lair_room_lights("", deepest).shine.x + lair_rim;
    rows.add<Drawing>(
            [room = picture(fmt::format("lairs/shrine/{}", deepest)), middle, dark](Canvas& canvas, Rect at) {
                auto scope = canvas.push();
                canvas.clip(at);
                canvas.draw(room, {at.pos + Vec2(std::round(at.size.x / 2 - middle), -above), room.size},
                            dark ? Color(0.15f, 0.17f, 0.3f) : Color(0.85f, 0.85f, 1));
            })
        .min_size(0, high);
}

void LairMenu::add_lair(Control& cells, const PlayableLair& lair) {
    const LairCollection::Lair been = collection_.visits_to(lair.id);
    const LairDef& def = *lair_def(lair.id);
    auto& rows = cells.add<Column>(1).wide();
    add_view(rows, def, been.clears == 0);
    rows.add<Button>(std::string(t(been.clears > 0 ? "lm_rush_start" : "lm_rush_locked")) + pick(def.name))
        .named("Rush_" + lair.id)
        .min_size(0, 23)
        .disabled(been.clears == 0)
        .on_press([this, id = lair.id] { enter_hall(id); });
    rows.add<Label>(t("lm_victories", been.clears, been.rush_clears)).size(size_micro).color(dim);
    if (!lair.milestone_reward) return;
    const auto& [prize, after_clears] = *lair.milestone_reward;
    const Artifact& artifact = lair_chapter().release.artifacts[*lair_chapter().artifact(prize)];
    rows.add<Label>(t("lm_milestone", pick(artifact.name), after_clears))
        .size(size_micro)
        .color(been.clears < after_clears ? dim : gold)
        .wrapped();
}

// --- the artifacts ---

// Rows of five. The notes use the free space of the last row.
void LairMenu::add_artifacts(Control& rows) {
    constexpr std::size_t abreast = 5;
    const std::vector<Artifact>& all = lair_chapter().release.artifacts;
    rows.add<Label>(t("lm_collection")).color(gold);
    Control* row = nullptr;
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (i % abreast == 0) row = &rows.add<Row>(5);
        row->add<ArtifactCard>(all[i], collection_.owned(i));
    }
    const bool row_is_full = all.size() % abreast == 0;
    auto& notes = (row_is_full ? rows : *row).add<Column>(2).wide().align(Placing::fill, Placing::center);
    for (std::string_view note : {"lm_growth", "lm_scope"})
        notes.add<Label>(t(note)).size(size_micro).color(dim).wrapped();
    if (collection_.was_broken()) notes.add<Label>(t("lm_unreadable")).size(size_micro).color(bad).wrapped();
}

// --- the screen ---

void LairMenu::game_input(InputEvent& event) {
    if (!event.pressed || !needs_.devices.input.actions.matches(event, "ui_cancel")) return;
    event.taken = true;
    go_home();
}

}
