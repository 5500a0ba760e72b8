#include "game/career/begun_sets.hpp"

#include "game/career/hunter_state.hpp"
#include "game/items/named_gear.hpp"

#include <algorithm>
#include <set>

namespace qf {

std::vector<BegunSet> begun_sets(const HunterState& hunter) {
    std::set<std::string_view> owned;
    for (const ItemRecord* item : belongings::owned_items(hunter)) owned.insert(item->base_id);
    std::vector<BegunSet> begun;
    for (const ArmorSetDef& set : items::armor_sets()) {
        if (!set.trophy) continue;
        BegunSet part{&set};
        for (const auto& [slot, piece] : set.pieces)
            if (owned.contains(piece))
                ++part.owned;
            else if (!part.next)
                part.next = items::who_leaves(piece, *set.trophy);
        if (part.owned > 0 && part.next) begun.push_back(part);
    }
    std::ranges::stable_sort(begun, std::greater(), &BegunSet::owned);
    return begun;
}

}
