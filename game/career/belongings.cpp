#include "game/career/belongings.hpp"

#include "game/career/hunter_state.hpp"
#include "game/items/forge.hpp"
#include "game/items/rarity.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::belongings {

namespace {

constexpr std::string_view blade = "core.item.emberfang_blade";  // dropped by the matriarch

auto with_uid(std::int64_t uid) {
    return [uid](const ItemRecord& item) { return item.uid == uid; };
}

std::vector<ItemRecord>::iterator in_bag(HunterState& hunter, std::int64_t uid) {
    return std::ranges::find_if(hunter.items.inventory, with_uid(uid));
}

ItemRecord take(std::vector<ItemRecord>& items, std::vector<ItemRecord>::iterator item) {
    ItemRecord taken = std::move(*item);
    items.erase(item);
    return taken;
}

// Moves an item from the bag into a place that holds one; the item that was there goes into the bag.
void exchange(HunterState& hunter, ItemRecord& place, std::vector<ItemRecord>::iterator item) {
    ItemRecord taken = take(hunter.items.inventory, item);
    if (!place.empty()) hunter.items.inventory.push_back(std::move(place));
    place = std::move(taken);
}

// The stack in the bag that a material joins, even if the bag is full; null if there is none.
auto stack_for(auto& hunter, const ItemRecord& item) {
    auto& bag = hunter.items.inventory;
    const auto held = std::ranges::find_if(bag, [&](const ItemRecord& other) {
        return item.slot == item_slot::material && other.slot == item_slot::material &&
               other.name == item.name;
    });
    return held == bag.end() ? nullptr : &*held;
}

void remember(HunterState& hunter, Sale sale) {
    std::vector<Sale>& sold = hunter.items.sold;
    sold.insert(sold.begin(), std::move(sale));
    if (sold.size() > sales_kept) sold.pop_back();
}

bool back_into_bag(HunterState& hunter, ItemRecord& place) {
    if (place.empty() || !has_room(hunter)) return false;
    hunter.items.inventory.push_back(std::exchange(place, {}));
    return true;
}

}

// --- the bag ---

bool has_room(const HunterState& hunter) {
    return hunter.items.inventory.size() < static_cast<std::size_t>(items::inventory_cap);
}

bool add_item(HunterState& hunter, ItemRecord item) {
    if (ItemRecord* held = stack_for(hunter, item)) {
        held->qty = saturated<int>(double(held->qty.value_or(1)) + item.qty.value_or(1));
        return true;
    }
    if (!has_room(hunter)) return false;
    hunter.has_blade |= item.base_id == blade;
    hunter.items.inventory.push_back(std::move(item));
    return true;
}

const ItemRecord* find_item(const HunterState& hunter, std::int64_t uid) {
    auto found = std::ranges::find_if(hunter.items.inventory, with_uid(uid));
    return found != hunter.items.inventory.end() ? &*found : nullptr;
}

ItemRecord* find_item(HunterState& hunter, std::int64_t uid) {
    auto found = in_bag(hunter, uid);
    return found != hunter.items.inventory.end() ? &*found : nullptr;
}

ItemRecord remove_item(HunterState& hunter, std::int64_t uid) {
    auto item = in_bag(hunter, uid);
    return item != hunter.items.inventory.end() ? take(hunter.items.inventory, item) : ItemRecord();
}

bool take_one(HunterState& hunter, std::int64_t uid) {
    ItemRecord* stack = find_item(hunter, uid);
    if (!stack) return false;
    if (stack->qty.value_or(1) > 1)
        --*stack->qty;
    else
        remove_item(hunter, uid);
    return true;
}

bool destroy_item(HunterState& hunter, std::int64_t uid) {
    bool destroyed = !remove_item(hunter, uid).empty();
    auto empty_out = [&](ItemRecord& place) {
        if (place.empty() || place.uid != uid) return;
        place = {};
        destroyed = true;
    };
    std::ranges::for_each(hunter.items.equipment.worn, empty_out);
    std::ranges::for_each(hunter.items.skill_runes.runes, empty_out);
    return destroyed;
}

static void sort(std::vector<ItemRecord>& things, BagOrder order) {
    auto comes_before = [order](const ItemRecord& a, const ItemRecord& b) {
        if (order == BagOrder::power) return a.power > b.power;
        if (order == BagOrder::slot) return a.slot < b.slot;
        return items::rarity_rank(a.rarity) > items::rarity_rank(b.rarity);
    };
    std::ranges::stable_sort(things, comes_before);
}

void sort_bag(HunterState& hunter, BagOrder order) { sort(hunter.items.inventory, order); }
void sort_stash(HunterState& hunter, BagOrder order) { sort(hunter.items.stash, order); }

std::vector<const ItemRecord*> owned_items(const HunterState& hunter) {
    std::vector<const ItemRecord*> owned;
    auto add = [&](const auto& items) {
        for (const ItemRecord& item : items)
            if (!item.empty()) owned.push_back(&item);
    };
    add(hunter.items.inventory);
    add(hunter.items.equipment);
    add(hunter.items.skill_runes.runes);
    add(hunter.items.stash);
    return owned;
}

// --- selling ---

bool protected_bag_gear(const ItemRecord& item) {
    if (!items::is_gear(item)) return false;
    if (item.fixed_gear.value_or(false) || item.name_pt || item.upgrade_tier > 0) return true;
    if (item.hunt_signature) return *item.hunt_signature;
    return item.base_id == blade && items::rarity_rank(item.rarity) >= items::legendary_rank;
}

BulkSaleQuote bulk_sale_quote(const HunterState& hunter, std::string_view rarity) {
    BulkSaleQuote quote;
    if (std::ranges::find(items::rarities, rarity) == items::rarities.end()) return quote;
    for (const ItemRecord& item : hunter.items.inventory) {
        if (item.rarity != rarity || !items::is_gear(item) || protected_bag_gear(item)) continue;
        BulkSaleQuote::Price price{item.qty.value_or(1), items::sell_price(item)};
        quote.items[item.uid] = price;
        quote.count += price.quantity;
        quote.gold += std::int64_t(price.quantity) * price.each;
    }
    return quote;
}

bool sell_quoted(HunterState& hunter, std::string_view rarity, const BulkSaleQuote& quote) {
    if (quote.count <= 0 || quote != bulk_sale_quote(hunter, rarity)) return false;
    std::vector<ItemRecord>& bag = hunter.items.inventory;
    const auto sold = std::ranges::stable_partition(
        bag, [&](const ItemRecord& item) { return !quote.items.contains(item.uid); });
    remember(hunter, {{sold.begin(), sold.end()}, quote.gold});
    bag.erase(sold.begin(), bag.end());
    return true;
}

bool sell_item(HunterState& hunter, std::int64_t uid) {
    ItemRecord item = remove_item(hunter, uid);
    if (item.empty()) return false;
    const std::int64_t price = items::stack_price(item);
    remember(hunter, {{std::move(item)}, price});
    return true;
}

bool can_buy_back(const HunterState& hunter, const Sale& sale) {
    const auto places = std::ranges::count_if(
        sale.things, [&](const ItemRecord& thing) { return stack_for(hunter, thing) == nullptr; });
    return hunter.gold >= sale.gold &&
           std::ssize(hunter.items.inventory) + places <= std::ptrdiff_t(items::inventory_cap);
}

Sale buy_back(HunterState& hunter, std::int64_t uid) {
    std::vector<Sale>& sold = hunter.items.sold;
    const auto found = std::ranges::find(sold, uid, [](const Sale& each) { return each.things.front().uid; });
    if (found == sold.end() || !can_buy_back(hunter, *found)) return {};
    Sale sale = std::move(*found);
    sold.erase(found);
    for (const ItemRecord& thing : sale.things) add_item(hunter, thing);
    return sale;
}

// --- gear ---

bool meets_gear_requirement(const HunterState& hunter, const ItemRecord& item) {
    return std::ranges::max(hunter.training.attributes.values) >= item.required_attribute.value_or(0);
}

bool equip(HunterState& hunter, std::int64_t uid) {
    auto item = in_bag(hunter, uid);
    if (item == hunter.items.inventory.end()) return false;
    auto slot = from_word<GearSlot>(item->slot);
    if (!slot || !meets_gear_requirement(hunter, *item)) return false;
    exchange(hunter, hunter.items.equipment[*slot], item);
    return true;
}

bool unequip(HunterState& hunter, GearSlot slot) {
    return back_into_bag(hunter, hunter.items.equipment[slot]);
}

bool wear_find(HunterState& hunter, const ItemRecord& found) {
    const auto slot = from_word<GearSlot>(found.slot);
    if (!slot || !hunter.items.equipment[*slot].empty()) return false;
    hunter.items.equipment[*slot] = found;
    hunter.has_blade |= found.base_id == blade;
    return true;
}

// --- the chest ---

bool is_reward_item(const ItemRecord& item) {
    return item.dungeon_quest || item.endgame_contract || item.rival_hunter_reward.value_or(false) ||
           item.base_id == fortress_reward;
}

int stash_capacity(const HunterState& hunter) {
    return stash_cap + static_cast<int>(std::ranges::count_if(hunter.items.stash, is_reward_item));
}

bool is_stash_full(const HunterState& hunter) {
    return static_cast<int>(hunter.items.stash.size()) >= stash_capacity(hunter);
}

bool stash_item(HunterState& hunter, std::int64_t uid) {
    auto item = in_bag(hunter, uid);
    if (item == hunter.items.inventory.end()) return false;
    if (is_stash_full(hunter) && !is_reward_item(*item)) return false;
    hunter.items.stash.push_back(take(hunter.items.inventory, item));
    return true;
}

bool unstash_item(HunterState& hunter, std::int64_t uid) {
    auto item = std::ranges::find_if(hunter.items.stash, with_uid(uid));
    if (item == hunter.items.stash.end() || !has_room(hunter)) return false;
    hunter.items.inventory.push_back(take(hunter.items.stash, item));
    return true;
}

bool empty_stash(HunterState& hunter) {
    const std::size_t before = hunter.items.stash.size();
    while (!hunter.items.stash.empty() && unstash_item(hunter, hunter.items.stash.front().uid)) {
    }
    return hunter.items.stash.size() < before;
}

// --- runes ---

bool socket_rune(HunterState& hunter, RuneSocket socket, std::int64_t uid) {
    auto rune = in_bag(hunter, uid);
    if (rune == hunter.items.inventory.end() || rune->slot != item_slot::rune) return false;
    exchange(hunter, hunter.items.skill_runes[socket], rune);
    return true;
}

bool unsocket_rune(HunterState& hunter, RuneSocket socket) {
    return back_into_bag(hunter, hunter.items.skill_runes[socket]);
}

std::vector<std::string> owned_rune_keys(const HunterState& hunter) {
    std::vector<std::string> keys;
    auto add = [&](const ItemRecord& item) {
        if (item.slot == item_slot::rune) keys.push_back(item.rune_key.value_or(""));
    };
    std::ranges::for_each(hunter.items.inventory, add);
    std::ranges::for_each(hunter.items.skill_runes.runes, add);
    return keys;
}

}
