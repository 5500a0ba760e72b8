/*
 * Turns a choice of gear or a press on a recipe into a change, and then shows the result. The
 * chosen piece is kept as a uid in a table that lives outside the page, and on_table looks it up
 * again at each use. A craft runs through show, which stores the news in the table, and celebrate,
 * which starts the clock of the animation, plays the sound and refreshes from the top. From then
 * on scene derives the picture from the time passed since worked_s_.
 */
#include "screens/haven/craft_page.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "game/career/smithing.hpp"
#include "game/items/forge.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/rarity.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/panels/item_tile.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"
#include "view/sound/craft_sounds.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::pick;
using lang::t;

CraftPage::CraftPage(HavenScreen& haven, std::string_view name, CraftTable& table)
    : Service(haven, name, wide), table_(table) {}

const ItemRecord* CraftPage::on_table() const { return smithing::find_gear(hunter(), table_.gear); }

void CraftPage::add_news(Control& row) {
    if (!table_.news) return;
    row.add<Label>(table_.news())
        .named("CraftNews")
        .wrapped()
        .color(table_.bad_news ? theme::bad : theme::lumen)
        .align(Placing::fill, Placing::center)
        .wide();
}

Control& CraftPage::add_scene(Control& rows, std::function<void(Canvas& canvas, Vec2 at)> draw) {
    auto& row = rows.add<Row>(8);
    row.add<Drawing>([draw = std::move(draw)](Canvas& canvas, Rect at) { draw(canvas, at.pos); })
        .exactly(CraftScene::size.x, CraftScene::size.y);
    return row.add<Column>(2).wide();
}

// --- the workshop ---

// Recipes are hidden until the hunter has something for them.
void CraftPage::add_recipe(Control& rows, std::string_view key, const ItemRecord* gear) {
    if (!workshop::has_begun(hunter().workshop)) return;
    // The key must name an existing recipe.
    const WorkshopRecipe& recipe = *workshop::recipe(key);
    const int rank = workshop::workshop_rank(hunter().workshop, recipe.trade);
    // A uid of 0 stands for a recipe that needs no chosen piece.
    const std::int64_t uid = gear ? gear->uid : 0;
    // The handler keeps the key as a view, so its text must outlive the button, as a literal does.
    rows.add<Button>(qf::fill("%s · %s %d", pick(recipe.name), t("trade_" + recipe.trade), rank))
        .named(fmt::format("Craft_{}", key))
        .min_size(0, 20)
        .disabled(!deeds::can_craft(host.session, key, uid))
        .pays_once()
        .on_press([this, key, uid] { craft(key, uid); });
    note(rows, qf::fill(pick(recipe.desc), static_cast<int>(smithing::veil(rank).value)));
    add_cost(rows, recipe);
    // A full bag hinders only recipes that create an item. When the hunter isn't playing alone,
    // that reason is shown instead of this one.
    const bool makes = recipe.action == CraftAction::create;
    if (!host.session.plays_alone())
        rows.add<Label>(t("trade_alone")).wrapped().color(theme::bad);
    else if (makes && !belongings::has_room(hunter()))
        rows.add<Label>(t("trade_bag_full")).wrapped().color(theme::bad);
}

void CraftPage::add_cost(Control& rows, const WorkshopRecipe& recipe) {
    auto& costs = rows.add<Flow>(10, 1);
    for (const auto& [material, amount] : recipe.cost) {
        const int stock = workshop::material_count(hunter().workshop, material);
        auto& cost = costs.add<Row>(3);
        cost.add<TextureRect>(sprites::item_icon(material, ""));
        cost.add<Label>(qf::fill("%s %d/%d", materials::label(material), stock, amount))
            .color(stock < amount ? theme::bad : theme::lumen)
            .align(ui::Placing::fill, ui::Placing::center);
    }
    const int rank = workshop::workshop_rank(hunter().workshop, recipe.trade);
    // Without a further rank there is no value, and the hint is left out.
    if (const auto works = smithing::crafts_to_next_rank(hunter().workshop, recipe.trade))
        costs.add<Label>(t("trade_next", t("trade_" + recipe.trade), rank + 1, *works)).color(theme::dim);
}

void CraftPage::craft(std::string_view key, std::int64_t gear) {
    const WorkshopRecipe& recipe = *workshop::recipe(key);
    if (!deeds::craft(host.session, key, gear))
        return show({[] { return std::string(t("trade_failed")); }, sfx::steel_refused(), true});
    // The news is kept in the table and called later, so the recipe it refers to must outlive this
    // call.
    show({[&recipe] { return t("trade_done", pick(recipe.name)); },
          recipe.action == CraftAction::enchant ? sfx::spirit_bound() : sfx::anvil_struck()});
    // This has to follow show, because celebrate clears made_. It relies on the new item being the
    // last in the inventory.
    if (recipe.action == CraftAction::create) made_ = sprites::item_icon(hunter().items.inventory.back());
}

// --- the choice of pieces ---

std::string_view CraftPage::place_of(bool worn) { return t(worn ? "where_equipped" : "where_bag"); }

Control& CraftPage::add_choices(Control& row, std::string_view title, std::string_view rules) {
    auto& rows = row.add<Scroll>().named("CraftChoices").wide().add<Column>(3);
    section(rows, utf8::upper(title));
    note(rows, rules);
    return rows;
}

void CraftPage::add_choice(Control& rows, const ItemRecord& item, std::string_view facts,
                           std::string_view whole, std::vector<std::string> focus) {
    const std::string name = fmt::format("CraftGear_{}", item.uid);
    // The piece's own row comes last, as the fallback if none of the caller's controls can take
    // the focus.
    focus.push_back(name);
    // The mark compares addresses, so the item must be the hunter's own record; a copy would never
    // be marked.
    rows.add<ItemRow>(item, (&item == on_table() ? "▸ " : "") + items::item_name(item))
        .facts(facts)
        .named(name)
        .tooltip(whole)
        .min_size(0, 20)
        .on_press([this, uid = item.uid, focus = std::move(focus)] {
            // Choosing a piece also drops the news about the previous one.
            table_ = {uid, {}};
            // Puts the last work far into the past, so that the new piece doesn't inherit its
            // animation: at 5 s on the clock, that work is 105 s old.
            worked_s_ = -100;
            refresh_from_top(focus);
        });
}

// --- results ---

void CraftPage::show(const Work& work) {
    table_.news = work.news;
    table_.bad_news = work.failed;
    celebrate(work.sound, work.failed, work.focus);
}

void CraftPage::celebrate(const Sound& sound, bool failed, std::vector<std::string> focus) {
    made_ = {};
    worked_s_ = host.time_s();
    failed_ = failed;
    host.play(sound, -6);
    refresh_from_top(std::move(focus));
}

void CraftPage::refresh_from_top(std::vector<std::string> focus) {
    find<Scroll>("ServiceRows")->scroll_to(0);
    refresh(std::move(focus));
}

CraftScene CraftPage::scene() const {
    constexpr double admired_s = 1.6;
    const ItemRecord* item = on_table();
    const double worked_s = host.time_s() - worked_s_;
    // An item made at 10 s is shown until 11.6 s, and then the piece on the table returns.
    if (made_ && worked_s < admired_s) return {.piece = made_, .time_s = host.time_s(), .worked_s = worked_s};
    // With an empty table the picture is empty and most is 0, so neither a piece nor marks are
    // drawn.
    return {.piece = item ? sprites::item_icon(*item) : Picture(),
            .tier = item ? item->upgrade_tier : 0,
            .most = item ? items::forge_max_tier : 0,
            .time_s = host.time_s(),
            .worked_s = worked_s,
            .failed = failed_};
}

}
