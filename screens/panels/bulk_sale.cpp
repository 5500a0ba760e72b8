/*
 * Works out what the bag's gear would bring for each rarity, and lets the player agree to one of
 * these quotes in a dialog. The quotes are taken before the dialog opens and aren't renewed while
 * it is open. The callback thus gets exactly the quote whose count and price were shown, and the
 * selling itself is left to it.
 */
#include "screens/panels/bulk_sale.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "game/items/rarity.hpp"
#include "screens/panels/item_comparison.hpp"
#include "screens/panels/item_tile.hpp"

#include <algorithm>

namespace qf {

using lang::t;

static std::string summary(const RarityQuote& all) {
    return with_warning(t(all.quote.count == 1 ? "bulk_sale_quote_one" : "bulk_sale_quote",
                          rarity_title(all.rarity), all.quote.count, all.quote.gold),
                        all);
}

std::string with_warning(std::string offer, const RarityQuote& all) {
    return all.better > 0 ? t("bulk_sale_better", offer, all.better) : offer;
}

std::vector<RarityQuote> bulk_sale_quotes(const Session& session) {
    std::vector<RarityQuote> quotes;
    for (std::string_view rarity : items::rarities) {
        BulkSaleQuote quote = belongings::bulk_sale_quote(session.hunter(), rarity);
        if (quote.count == 0) continue;
        // Counts only pieces that belong to this quote and would beat the worn gear right now.
        const auto better =
            std::ranges::count_if(session.hunter().items.inventory, [&](const ItemRecord& item) {
                return quote.items.contains(item.uid) &&
                       item_comparison::beats_worn(session, item) == stats::Beats::now;
            });
        quotes.push_back({rarity, std::move(quote), static_cast<int>(better)});
    }
    return quotes;
}

void offer_bulk_sale(ui::Page& page, std::vector<RarityQuote> quotes,
                     std::function<void(const RarityQuote& agreed)> sell) {
    if (quotes.empty()) return;
    std::vector<ui::Option> summaries;
    for (const RarityQuote& all : quotes) summaries.emplace_back(summary(all));

    auto& dialog = page.ask(t("bulk_sale_title"), t("bulk_sale_prompt"));
    // Shared by the drop-down and the answer, which both outlive this function. It stays 0 if
    // there is just one quote or the player picks nothing.
    auto picked = std::make_shared<std::size_t>(0);
    if (quotes.size() == 1)
        dialog.body().add<ui::Label>(summaries[0].text);
    else
        dialog.body()
            .add<ui::DropDown>()
            .named("BulkSaleRarity")
            .min_size(0, 25)
            .options(std::move(summaries))
            .on_pick([picked](int index) { *picked = static_cast<std::size_t>(index); });
    // The quotes can be moved away here because the summaries are already made. Cancelling is
    // added last so that it gets the focus.
    dialog
        .answer(t("bulk_sale_action"),
                [quotes = std::move(quotes), picked, sell = std::move(sell)] { sell(quotes[*picked]); })
        .answer(t("bulk_sale_cancel"))
        .focus_last_answer();
}

}
