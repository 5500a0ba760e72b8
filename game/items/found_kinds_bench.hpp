#pragma once

#include "game/items/item_tables.hpp"

#include <set>

namespace qf {

// The different items that a hunter has found, for measurements.
struct FoundKinds {
    std::set<std::string> bases;

    // How many set bonuses a hunter could have with these items.
    int set_bonuses() const {
        int within_reach = 0;
        for (const ArmorSetDef& set : items::armor_sets()) {
            const auto found = std::ranges::count_if(
                set.pieces, [&](const auto& piece) { return bases.contains(piece.second); });
            within_reach += static_cast<int>(std::ranges::count_if(
                set.bonuses, [&](const SetBonus& bonus) { return bonus.count <= found; }));
        }
        return within_reach;
    }
};

}
