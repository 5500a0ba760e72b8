#include "screens/panels/item_shelf.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/popup.hpp"
#include "engine/ui/tabs.hpp"
#include "game/items/forge.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/panels/item_tile.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using lang::t;

static constexpr std::array<std::string_view, words<ItemFilter>.size()> filter_titles{
    "flt_all", "flt_gear", "flt_runes", "flt_mats"};

bool passes(ItemFilter filter, const ItemRecord& item) {
    if (filter == ItemFilter::all) return true;
    return filter == ItemFilter::gear ? items::is_gear(item) : item.slot == word_of(filter);
}

void add_item_orders(ui::Control& rows, ItemFilter shown, std::function<void(ItemFilter)> filter,
                     std::function<void(belongings::BagOrder)> sort) {
    constexpr float width = 201;
    auto& row = rows.add<ui::TabRow>(3, ui::TabRow::By::triggers).min_size(width).align(ui::Placing::begin);
    for (std::size_t i = 0; i < filter_titles.size(); ++i) {
        const auto kind = static_cast<ItemFilter>(i);
        row.add<ui::Button>(t(filter_titles[i]))
            .named(fmt::format("BagFilter_{}", word_of(kind)))
            .restyle(theme::navigation(3))
            .choice("item filters", kind == shown)
            .on_press([filter, kind] { filter(kind); });
    }
    row.add<ui::DropDown>()
        .named("BagSort")
        .caption(t("cp_sort"))
        .options({t("srt_rarity"), t("srt_power"), t("srt_slot")})
        .wide()
        .on_pick([sort = std::move(sort)](int order) { sort(static_cast<belongings::BagOrder>(order)); });
}

void add_buy_back(ui::Control& row, Session& session, std::function<void()> bought) {
    const std::vector<Sale>& sold = session.hunter().items.sold;
    if (sold.empty()) return;
    std::vector<ui::Option> sales;
    std::vector<std::int64_t> first;
    for (const Sale& sale : sold) {
        const ItemRecord& thing = sale.things.front();
        sales.emplace_back(sale.things.size() > 1
                               ? t("buy_back_many", item_caption(thing), sale.things.size() - 1, sale.gold)
                               : t("buy_back_one", item_caption(thing), sale.gold),
                           "", belongings::can_buy_back(session.hunter(), sale));
        first.push_back(thing.uid);
    }
    row.add<ui::DropDown>()
        .named("BuyBack")
        .caption(t("buy_back"))
        .options(std::move(sales))
        .on_pick([&session, first, bought = std::move(bought)](int sale) {
            if (deeds::buy_back(session, first[static_cast<std::size_t>(sale)])) bought();
        });
}

}
