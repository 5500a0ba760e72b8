#include "screens/haven/chest.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "game/items/forge.hpp"
#include "game/items/roll_item.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/panels/item_comparison.hpp"
#include "screens/panels/item_tile.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using ProtoLang::t;

std::string Chest::title() const {
    return t("hv_chest_title", hunter().items.stash.size(), belongings::stash_capacity(hunter()),
             hunter().items.inventory.size(), ProtoItems::inventory_cap);
}

// It stays in sight, since it also says why something won't move.
void Chest::add_above(Control& column) {
    if (!belongings::has_room(hunter()))
        column.add<Label>(t("hv_chest_bag_full")).wrapped().color(ProtoTheme::gold);
    if (belongings::is_stash_full(hunter()))
        column.add<Label>(t("hv_chest_full")).wrapped().color(ProtoTheme::gold);
    note(column, t("hv_chest_note"));
}

void Chest::fill(Control& rows) {
    const Belongings& items = hunter().items;
    section(rows, t("hv_chest_store_sec", items.inventory.size()));
    if (items.inventory.empty()) note(rows, t("hv_bag_empty"));
    add_things(rows, {items.inventory, "hv_chest_store_row", "Store", deeds::stash_item});
}

void Chest::add_beside(Control& row) {
    const Belongings& items = hunter().items;
    auto& rows = row.add<Scroll>().named("ChestRows").wide().add<Column>(3);
    section(rows, t("hv_chest_take_sec", items.stash.size()));
    if (items.stash.empty()) note(rows, t("hv_chest_empty"));
    add_things(rows, {items.stash, "hv_chest_take_row", "Take", deeds::unstash_item});
}

void Chest::add_things(Control& rows, const Place& place) {
    constexpr float tip_width = 190;
    for (const ItemRecord& item : place.things) {
        const int count = item.qty.value_or(1);
        auto& row = rows.add<ItemRow>(
            item, t(place.row, item_title(item), count > 1 ? fmt::format(" x{}", count) : ""));
        row.stronger(ItemComparison::is_upgrade(host.session, item))
            .named(fmt::format("{}_{}", place.name, item.uid))
            .on_press([this, move = place.move, uid = item.uid] {
                if (move(host.session, uid)) host.item_sold();
                refresh();
            });
        if (ProtoItems::is_gear(item))
            row.tooltip([this, item](Control& plate) {
                ItemComparison::build(plate.add<Column>().min_size(tip_width), host.session, item);
            });
    }
}

}
