/*
 * Shows the bag and the chest as two grids of items, where a press on an item moves it to the
 * other side. Both grids come from add_place, which gets the list, its texts and the function that
 * moves an item. The filter shown_ applies to both, and each change ends in a refresh that builds
 * the grids anew.
 */
#include "screens/haven/chest.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "game/items/roll_item.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/panels/item_comparison.hpp"
#include "screens/panels/item_tile.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::t;

std::string Chest::title() const {
    return t("hv_chest_title", hunter().items.stash.size(), belongings::stash_capacity(hunter()),
             hunter().items.inventory.size(), items::inventory_cap);
}

// Doesn't scroll away, since it also says why an item can't be moved.
void Chest::add_above(Control& column) {
    auto& row = column.add<Row>(12);
    add_item_orders(
        row, shown_,
        [this](ItemFilter kind) {
            shown_ = kind;
            refresh();
        },
        [this](belongings::BagOrder order) {
            // Bag and chest are sorted alike, as one row of orders serves both.
            deeds::sort_bag(host.session, order);
            deeds::sort_stash(host.session, order);
            refresh();
        });
    auto& news = row.add<Column>(0).wide().align(Placing::fill, Placing::center);
    // Both can be full at once, and then both lines appear. The general note only shows while
    // items can go either way.
    const bool bag_full = !belongings::has_room(hunter()), chest_full = belongings::is_stash_full(hunter());
    if (bag_full) news.add<Label>(t("hv_chest_bag_full")).wrapped().color(theme::gold);
    if (chest_full) news.add<Label>(t("hv_chest_full")).wrapped().color(theme::gold);
    if (!bag_full && !chest_full) note(news, t("hv_chest_note"));
}

void Chest::fill(Control& rows) {
    add_place(rows,
              {hunter().items.inventory, "hv_chest_store_sec", "hv_bag_empty", "Store", deeds::stash_item});
}

void Chest::add_beside(Control& row) {
    add_place(row.add<Scroll>().named("ChestRows").wide().add<Column>(3),
              {hunter().items.stash, "hv_chest_take_sec", "hv_chest_empty", "Take", deeds::unstash_item});
}

void Chest::add_place(Control& rows, const Place& place) {
    constexpr int per_row = 8;
    // Counts all items, including those that the filter hides.
    section(rows, t(place.title, place.things.size()));
    if (place.things.empty()) return note(rows, t(place.empty));
    auto& grid = rows.add<Grid>(per_row, 2, 2);
    for (const ItemRecord& item : place.things) {
        if (!passes(shown_, item)) continue;
        grid.add<ItemTile>(item, false)
            .beats(item_comparison::beats_worn(host.session, item))
            .named(fmt::format("{}_{}", place.name, item.uid))
            .tooltip(item_comparison::plate(host.session, item))
            .allows_quick_presses()
            .on_press([this, move = place.move, uid = item.uid] {
                // The handler has its own copies of uid and move, since place is gone by then and
                // the move may change the list that item refers to. The refresh follows even if
                // nothing was moved.
                move(host.session, uid);
                refresh();
            });
    }
    // Reached only if there are items but none passes the filter. A place without items has its
    // own text above.
    if (grid.children().empty()) note(rows, t("cp_bag_filter_empty"));
}

}
