/*
 * Finds the gear that a hunter wears or carries, puts enchants on it, and works out whether an
 * upgrade or a next trade rank is within reach. Gear is looked up by uid, and `is_still` compares
 * the piece found with the copy that the player was shown. `enchant` makes all its checks before
 * it takes an essence, so a refusal changes nothing.
 */
#include "game/career/smithing.hpp"

#include "game/career/hunter_state.hpp"
#include "game/items/forge.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::smithing {

// The pointers lead into the hunter's own equipment and inventory, so use them before either
// changes.
std::vector<OwnGear> own_gear(const HunterState& hunter) {
    std::vector<OwnGear> gear;
    for (const ItemRecord& item : hunter.items.equipment)
        if (!item.empty()) gear.push_back({&item, true});
    for (const ItemRecord& item : hunter.items.inventory)
        if (items::is_gear(item)) gear.push_back({&item, false});
    return gear;
}

const ItemRecord* find_gear(const HunterState& hunter, std::int64_t uid) {
    for (const OwnGear& gear : own_gear(hunter))
        if (gear.item->uid == uid) return gear.item;
    return nullptr;
}

ItemRecord* find_gear(HunterState& hunter, std::int64_t uid) {
    // The cast only removes the const that `as_const` added: this hunter can be changed.
    return const_cast<ItemRecord*>(find_gear(std::as_const(hunter), uid));
}

// Compares the whole record, since a piece keeps its uid when its other values change.
static bool is_still(const HunterState& hunter, const ItemRecord& shown) {
    const ItemRecord* gear = find_gear(hunter, shown.uid);
    return gear && *gear == shown;
}

bool can_upgrade(const HunterState& hunter, const ItemRecord& shown) {
    return is_still(hunter, shown) && shown.upgrade_tier < items::forge_max_tier &&
           hunter.gold >= items::upgrade_cost(shown);
}

// --- essences ---

static int essences_in(const ItemRecord& item) {
    // A material without a quantity is a single one.
    return item.slot == item_slot::material ? item.qty.value_or(1) : 0;
}

int essence_count(const HunterState& hunter) {
    int count = 0;
    for (const ItemRecord& item : hunter.items.inventory) count += essences_in(item);
    return count;
}

bool enchant(HunterState& hunter, const ItemRecord& shown, Rng& rng) {
    const auto& bag = hunter.items.inventory;
    // The count serves as the test here: any number but zero is true.
    const auto essence = std::ranges::find_if(bag, essences_in);
    if (essence == bag.end() || !is_still(hunter, shown) || !items::can_enchant(shown)) return false;
    belongings::take_one(hunter, essence->uid);
    // Looked up only after the essence is taken, because a change to the inventory may move the
    // items in it.
    ItemRecord& gear = *find_gear(hunter, shown.uid);
    gear.enchant = items::roll_enchant(rng);
    gear.power = items::power(gear);
    return true;
}

// --- practice ---

Enchant veil(int rank) { return {"umbral_damage_pct", 4.0 + rank}; }

std::optional<int> crafts_to_next_rank(const Workshop& workshop, std::string_view trade) {
    const int rank = workshop::workshop_rank(workshop, trade);
    const std::vector<int>& ranks = workshop::workshop_table().ranks;
    // At the last rank there is no further entry in `ranks` to read.
    if (static_cast<std::size_t>(rank) == ranks.size()) return std::nullopt;
    // Entries of `ranks` are totals, not steps: if they were 5 and 15, rank 1 with 9 crafts would
    // leave 15 - 9 = 6.
    return ranks[static_cast<std::size_t>(rank)] - value_or_default(workshop.practice, trade);
}

}
