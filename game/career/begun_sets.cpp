#include "game/career/begun_sets.hpp"

#include "game/career/hunter_state.hpp"
#include "game/items/armor_sets.hpp"
#include "game/items/named_gear.hpp"

#include <algorithm>
#include <set>

namespace qf {

static std::multiset<std::string_view> owned_bases(const HunterState& hunter) {
    std::multiset<std::string_view> owned;
    for (const ItemRecord* item : belongings::owned_items(hunter)) owned.insert(item->base_id);
    return owned;
}

std::vector<BegunSet> begun_sets(const HunterState& hunter) {
    const std::multiset<std::string_view> owned = owned_bases(hunter);
    std::vector<BegunSet> begun;
    for (const ArmorSetDef& set : items::armor_sets()) {
        if (!set.trophy) continue;
        BegunSet part{&set};
        for (const auto& [slot, piece] : set.pieces)
            if (owned.contains(piece))
                ++part.owned;
            else if (!part.next) {
                part.missing = {items::fixed_gear_base(piece)->name.en, set.trophy->names_pt.at(slot)};
                part.next = items::set_piece_source(piece, *set.trophy);
            }
        if (part.owned > 0 && part.next) begun.push_back(part);
    }
    std::ranges::stable_sort(begun, std::greater(), &BegunSet::owned);
    return begun;
}

const ArmorSetDef* completed_set(const HunterState& hunter, const ItemRecord& find) {
    const ArmorSetDef* set = items::armor_set_of(find);
    if (!set) return nullptr;
    const std::multiset<std::string_view> owned = owned_bases(hunter);
    const bool whole =
        owned.count(find.base_id) == 1 &&
        std::ranges::all_of(set->pieces, [&](const auto& piece) { return owned.contains(piece.second); });
    return whole ? set : nullptr;
}

}
