/*
 * Exercises a hunter's bag, worn gear, chest, sold list and rune sockets, and the spending of
 * attribute points. Each test starts from a fresh HunterState, puts records in through add_item or
 * straight into the vectors, then checks return values and what the vectors hold. Records are
 * looked up by uid, so uids picked by hand stay below 1000, where fill_bag begins. Within a test
 * the steps build on each other, so moving one changes what the later expectations mean.
 */
#include "game/career/belongings.hpp"

#include "game/career/hunter_state.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

// The name is built from slot before slot is moved away, so these steps cannot swap. Because the
// uid is part of the name, two materials made here do not stack: item(3, "material") is called
// "material 3".
ItemRecord item(std::int64_t uid, std::string slot, std::string rarity = "rare") {
    ItemRecord item;
    item.base_id = "core.item.test";
    item.uid = uid;
    item.name = slot + " " + std::to_string(uid);
    item.slot = std::move(slot);
    item.rarity = std::move(rarity);
    return item;
}

std::vector<std::int64_t> uids(const std::vector<ItemRecord>& items) {
    std::vector<std::int64_t> uids;
    for (const ItemRecord& held : items) uids.push_back(held.uid);
    return uids;
}

// Asks has_room instead of counting, so it works on a bag that already holds something. Uids
// restart at 1000 on each call, so a second call on the same hunter would hand out the same ones
// again.
void fill_bag(HunterState& hunter) {
    for (std::int64_t uid = 1000; belongings::has_room(hunter); ++uid)
        belongings::add_item(hunter, item(uid, "ring"));
}

TEST(Belongings, materials_stack_by_name_even_in_a_full_bag) {
    HunterState hunter;
    ItemRecord essence = item(1, "material");
    essence.name = "Abyssal Remnant";
    belongings::add_item(hunter, essence);
    fill_bag(hunter);
    // The second record has another uid but the same name. It merges into the stack with uid 1,
    // which grows from 1 to 7, and takes no place: one stack and 39 rings still make 40.
    essence.uid = 2;
    essence.qty = 6;
    EXPECT_TRUE(belongings::add_item(hunter, essence));
    EXPECT_EQ(hunter.items.inventory.size(), 40u);
    EXPECT_EQ(belongings::find_item(hunter, 1)->qty, 7);
    EXPECT_FALSE(belongings::add_item(hunter, item(3, "material"))) << "another name needs a place";
}

TEST(Belongings, worn_gear_can_be_replaced_with_a_full_bag) {
    HunterState hunter;
    belongings::add_item(hunter, item(1, "helm"));
    belongings::add_item(hunter, item(2, "helm"));
    EXPECT_TRUE(belongings::equip(hunter, 1));
    fill_bag(hunter);
    // Helm 2 leaves the bag as helm 1 enters it, so the exchange needs no free place; the replaced
    // piece ends up last.
    EXPECT_TRUE(belongings::equip(hunter, 2));
    EXPECT_EQ(hunter.items.inventory.back().uid, 1);
    // Taking gear off gives nothing in exchange, so it does need a free place.
    EXPECT_FALSE(belongings::unequip(hunter, GearSlot::helm));

    EXPECT_TRUE(belongings::destroy_item(hunter, 2)) << "worn things too";
    EXPECT_TRUE(hunter.items.equipment[GearSlot::helm].empty());
}

TEST(Belongings, a_stack_is_used_up_one_by_one) {
    HunterState hunter;
    hunter.items.inventory = {item(1, "material")};
    hunter.items.inventory[0].qty = 2;
    hunter.items.stash = {item(2, "ring")};
    // Records are counted, not pieces: a stack of two and a ring in the chest make 2.
    EXPECT_EQ(belongings::owned_items(hunter).size(), 2u);
    EXPECT_TRUE(belongings::take_one(hunter, 1));
    EXPECT_EQ(hunter.items.inventory.at(0).qty, 1);
    // The last piece takes its record with it, so the next call finds no uid 1.
    EXPECT_TRUE(belongings::take_one(hunter, 1));
    EXPECT_FALSE(belongings::take_one(hunter, 1));
    EXPECT_FALSE(belongings::take_one(hunter, 2)) << "it is in the chest";
}

TEST(Belongings, the_bag_is_sorted_by_rarity_power_or_slot) {
    HunterState hunter;
    hunter.items.inventory = {item(1, "ring", "rare"), item(2, "boots", "epic"), item(3, "helm", "rare")};
    hunter.items.inventory[2].power = 9;
    // Sorts the hunter's own bag, so each call starts from the order the previous one left.
    auto sorted = [&](belongings::BagOrder order) {
        belongings::sort_bag(hunter, order);
        return uids(hunter.items.inventory);
    };
    using Uids = std::vector<std::int64_t>;
    EXPECT_EQ(sorted(belongings::BagOrder::rarity), (Uids{2, 1, 3})) << "equals keep their order";
    // Item 3 leads with its power of 9. The two others tie and come out as 2, 1 because the rarity
    // sort had left them so; from the initial order they would be 1, 2.
    EXPECT_EQ(sorted(belongings::BagOrder::power), (Uids{3, 2, 1}));
    EXPECT_EQ(sorted(belongings::BagOrder::slot), (Uids{2, 3, 1}));
}

TEST(Belongings, gear_requires_an_attribute) {
    HunterState hunter;
    ItemRecord heavy = item(1, "chest");
    heavy.required_attribute = 12;
    belongings::add_item(hunter, heavy);
    belongings::add_item(hunter, item(2, "material"));
    EXPECT_FALSE(belongings::equip(hunter, 1));
    EXPECT_FALSE(belongings::equip(hunter, 2)) << "no gear";
    // Exactly 12 is enough, and willpower alone can meet the requirement.
    hunter.training.attributes[Attribute::willpower] = 12;
    EXPECT_TRUE(belongings::equip(hunter, 1));
}

TEST(Belongings, a_bulk_sale_sells_only_what_was_quoted) {
    HunterState hunter;
    // Of the six items only 1 and 4 are quoted, at 30 gold each. The others fall out for their
    // rarity (2), a Portuguese name (3), the signature flag (5) or being a material (6).
    ItemRecord named = item(3, "ring"), blade = item(4, "weapon"), signature = item(5, "weapon");
    named.name_pt = "Anel";
    blade.base_id = signature.base_id = "core.item.emberfang_blade";
    signature.hunt_signature = true;
    for (const ItemRecord& held :
         {item(1, "ring"), item(2, "ring", "common"), named, blade, signature, item(6, "material")})
        belongings::add_item(hunter, held);

    const BulkSaleQuote quote = belongings::bulk_sale_quote(hunter, "rare");
    EXPECT_EQ(quote.count, 2) << "the ring, and a blade below legendary";
    EXPECT_EQ(quote.gold, 60);
    // A third rare ring changes what a sale would include, so the old quote no longer matches.
    // Once the ring is removed, the same quote is good again.
    belongings::add_item(hunter, item(7, "ring"));
    EXPECT_FALSE(belongings::sell_quoted(hunter, "rare", quote)) << "out of date";
    belongings::remove_item(hunter, 7);
    EXPECT_TRUE(belongings::sell_quoted(hunter, "rare", quote));
    EXPECT_EQ(uids(hunter.items.inventory), (std::vector<std::int64_t>{2, 3, 5, 6}));
    EXPECT_EQ(belongings::bulk_sale_quote(hunter, "shiny"), BulkSaleQuote());
    // Nothing is left to sell at this rarity, and a quote for nothing does not count as a sale.
    EXPECT_FALSE(belongings::sell_quoted(hunter, "rare", {}));

    blade.rarity = "legendary";
    EXPECT_TRUE(belongings::protected_bag_gear(blade));
    // An explicit false differs from the untouched flag: without it this legendary blade is
    // protected, with it no longer. An upgrade protects the blade even then.
    blade.hunt_signature = false;
    EXPECT_FALSE(belongings::protected_bag_gear(blade));
    blade.upgrade_tier = 1;
    EXPECT_TRUE(belongings::protected_bag_gear(blade)) << "upgraded by the player";
}

TEST(Belongings, sold_items_can_be_bought_back) {
    HunterState hunter;
    ItemRecord essence = item(1, "material");
    essence.qty = 7;
    for (const ItemRecord& held : {essence, item(2, "ring"), item(3, "helm"), item(4, "helm", "epic")})
        belongings::add_item(hunter, held);
    EXPECT_TRUE(belongings::sell_item(hunter, 4));
    EXPECT_TRUE(belongings::sell_item(hunter, 1));
    EXPECT_TRUE(belongings::sell_quoted(hunter, "rare", belongings::bulk_sale_quote(hunter, "rare")));
    EXPECT_TRUE(hunter.items.inventory.empty());
    // The newest sale comes first, and a bulk sale is a single entry: ring and helm for 60
    // together.
    EXPECT_EQ(hunter.items.sold.front().gold, 60);

    hunter.gold = 60;
    EXPECT_TRUE(belongings::buy_back(hunter, 4).things.empty()) << "for 75 gold";
    // Exactly 60 gold is enough. Asking for uid 2 returns the whole entry, so helm 3 comes back
    // too.
    EXPECT_EQ(belongings::buy_back(hunter, 2).gold, 60) << "the caller pays";
    EXPECT_EQ(uids(hunter.items.inventory), (std::vector<std::int64_t>{2, 3}));
    EXPECT_TRUE(belongings::buy_back(hunter, 2).things.empty()) << "it is here";

    // Gold is plentiful from here on, so only the full bag can be the reason for a refusal.
    hunter.gold = 1000;
    fill_bag(hunter);
    EXPECT_TRUE(belongings::buy_back(hunter, 1).things.empty()) << "no room";
    belongings::remove_item(hunter, 2);
    EXPECT_EQ(belongings::buy_back(hunter, 1).things.front().qty, 7);
    // What remains is the epic helm, which was never bought back.
    EXPECT_EQ(hunter.items.sold.size(), 1u);
}

TEST(Belongings, rewards_enlarge_the_chest_by_their_own_place) {
    HunterState hunter;
    // The chest is filled directly, up to its ordinary limit of 120.
    for (std::int64_t uid = 1; uid <= belongings::stash_cap; ++uid)
        hunter.items.stash.push_back(item(uid, "ring"));
    ItemRecord reward = item(500, "ring");
    reward.rival_hunter_reward = true;
    belongings::add_item(hunter, item(501, "ring"));
    belongings::add_item(hunter, reward);
    EXPECT_FALSE(belongings::stash_item(hunter, 501));
    // The reward brings its own place, so it fits where ring 501 was refused, and the capacity
    // becomes 121.
    EXPECT_TRUE(belongings::stash_item(hunter, 500));
    EXPECT_EQ(belongings::stash_capacity(hunter), 121);
    EXPECT_TRUE(belongings::unstash_item(hunter, 500));
    fill_bag(hunter);
    EXPECT_FALSE(belongings::unstash_item(hunter, 1));
}

TEST(Belongings, runes_move_between_sockets_and_bag) {
    HunterState hunter;
    for (std::int64_t uid : {1, 2}) {
        ItemRecord rune = item(uid, "rune");
        rune.rune_key = "rune_" + std::to_string(uid);
        belongings::add_item(hunter, rune);
    }
    EXPECT_TRUE(belongings::socket_rune(hunter, RuneSocket::rend, 1));
    // The socket is already taken: rune 2 replaces rune 1, which is still among the owned keys
    // afterwards.
    EXPECT_TRUE(belongings::socket_rune(hunter, RuneSocket::rend, 2));
    EXPECT_EQ(hunter.items.skill_runes[RuneSocket::rend].uid, 2);
    EXPECT_EQ(belongings::owned_rune_keys(hunter), (std::vector<std::string>{"rune_1", "rune_2"}));
    EXPECT_TRUE(belongings::unsocket_rune(hunter, RuneSocket::rend));
    EXPECT_FALSE(belongings::unsocket_rune(hunter, RuneSocket::rend));
}

TEST(Training, points_move_as_far_as_possible) {
    HunterState hunter;
    hunter.training.attribute_points = 17;
    // Asking for 100 spends the 17 points there are, which lifts might from 10 to 27.
    EXPECT_TRUE(training::adjust_attribute(hunter, Attribute::might, 100));
    EXPECT_EQ(hunter.training.attributes[Attribute::might], 27);
    EXPECT_FALSE(training::adjust_attribute(hunter, Attribute::might, 1)) << "nothing left to spend";

    // The reference points at the ring the hunter wears, so changing worn changes the requirement
    // that adjust_attribute sees.
    ItemRecord& worn = hunter.items.equipment[GearSlot::ring] = item(1, "ring");
    worn.required_attribute = 20;
    // The request would go down to 10, below the required 20. It is refused, not cut short at 20.
    EXPECT_FALSE(training::adjust_attribute(hunter, Attribute::might, -100)) << "the ring needs them";
    worn.required_attribute = 10;
    EXPECT_TRUE(training::adjust_attribute(hunter, Attribute::might, -100));
    EXPECT_EQ(hunter.training.attribute_points, 17);
}

}
