#include "screens/panels/bulk_sale.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "game/items/rarity.hpp"
#include "screens/panels/item_tile.hpp"

namespace qf {

using lang::t;

static std::string summary(const RarityQuote& all) {
    return t(all.quote.count == 1 ? "bulk_sale_quote_one" : "bulk_sale_quote", rarity_title(all.rarity),
             all.quote.count, all.quote.gold);
}

std::vector<RarityQuote> bulk_sale_quotes(const HunterState& hunter) {
    std::vector<RarityQuote> quotes;
    for (std::string_view rarity : items::rarities)
        if (BulkSaleQuote quote = belongings::bulk_sale_quote(hunter, rarity); quote.count > 0)
            quotes.push_back({rarity, std::move(quote)});
    return quotes;
}

void offer_bulk_sale(ui::Page& page, std::vector<RarityQuote> quotes,
                     std::function<void(const RarityQuote& agreed)> sell) {
    if (quotes.empty()) return;
    std::vector<ui::Option> summaries;
    for (const RarityQuote& all : quotes) summaries.emplace_back(summary(all));

    auto& dialog = page.ask(t("bulk_sale_title"), t("bulk_sale_prompt"));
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
    dialog
        .answer(t("bulk_sale_action"),
                [quotes = std::move(quotes), picked, sell = std::move(sell)] { sell(quotes[*picked]); })
        .answer(t("bulk_sale_cancel"))
        .focus_last_answer();
}

}
