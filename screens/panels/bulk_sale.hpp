#pragma once

#include "engine/ui/page.hpp"
#include "game/career/belongings.hpp"

namespace qf {

class Session;

// The gear of one rarity that can be sold from the bag at once, and what it is worth.
struct RarityQuote {
    std::string_view rarity;
    BulkSaleQuote quote;
    int better = 0;  // pieces that are better than what the hunter wears
};

// Returns a quote for each rarity that can be sold at once.
std::vector<RarityQuote> bulk_sale_quotes(const Session& session);

// Warns players who would sell such pieces.
std::string with_warning(std::string offer, const RarityQuote& all);

// Asks which rarity to sell, and then for confirmation. Sells at the confirmed price or not at all.
void offer_bulk_sale(ui::Page& page, std::vector<RarityQuote> quotes,
                     std::function<void(const RarityQuote& agreed)> sell);

}
