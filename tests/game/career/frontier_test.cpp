/*
 * Plays frontier deeds on a session that saves into a test folder: the fortress, the market, the
 * political contract, the bounty, town records and lairs. Where a reward is at stake, a test
 * saves, copies the hunter, blocks the save path and tries the deed: it must fail and leave the
 * hunter as before, then succeed once the path is free. Logging in again shows what was really
 * kept. Co-op roles matter as well, since some deeds are refused to a host or guest.
 */
#include "game/session/deeds/frontier.hpp"
#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"
#include "game/career/political_contract.hpp"
#include "game/items/roll_item.hpp"
#include "game/session/deeds/belongings.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/session/deeds/places.hpp"
#include "game/session/session.hpp"

#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;
using enum PoliticalContract;

namespace {

class FrontierTest : public testing::Test {
protected:
    FrontierTest() { session.login("Ana"); }
    // Goes through the deeds, so the session sees every change. The rings are identical, but each
    // takes its own place.
    void fill_bag() {
        while (belongings::has_room(session.hunter()))
            deeds::add_item(session, {.base_id = "a", .slot = "ring"});
    }
    // Looks in both the bag and the chest, because a reward can land in either; worn and sold
    // items are not counted.
    std::size_t count(std::string_view item) {
        const Belongings& items = session.hunter().items;
        return static_cast<std::size_t>(std::ranges::count(items.inventory, item, &ItemRecord::base_id) +
                                        std::ranges::count(items.stash, item, &ItemRecord::base_id));
    }

    // Members are built in this order and destroyed in reverse, so the folder, the frozen clock
    // and the log exist before the session and outlive it. Keep the session last.
    TestFolder folder;
    clock::Frozen clock{1};
    log::Captured log;
    Session session;
};

// --- the frontier ---

TEST_F(FrontierTest, the_fortress_pays_once_and_only_if_that_is_saved) {
    constexpr std::string_view gate = "core.entrance.duduzivor_keep";
    // Without a recorded gate there is nothing to pay, which an empty answer says.
    EXPECT_EQ(deeds::record_fortress_assault(session, gate), "");
    deeds::record_guarded_hunt_entrance(session, gate, "captain");
    // With a full bag the reward has to go to the chest, hence "stash" further down.
    fill_bag();
    session.save();
    // This must be a copy: a reference would follow the session and always compare equal.
    const HunterState before = session.hunter();
    folder.block(session.save_path());
    // The reward is held back, not lost: the hunter is unchanged, and a later call can still pay
    // it.
    EXPECT_EQ(deeds::record_fortress_assault(session, gate), "pending");
    EXPECT_EQ(session.hunter(), before);
    folder.unblock(session.save_path());
    session.set_coop_role(CoopRole::host);
    EXPECT_EQ(deeds::record_fortress_assault(session, gate), "") << "a host without a party";
    session.set_coop_role(CoopRole::none);
    EXPECT_EQ(deeds::record_fortress_assault(session, gate), "stash");
    EXPECT_EQ(deeds::record_fortress_assault(session, gate), "");
    EXPECT_EQ(count(belongings::fortress_reward), 1u);
}

TEST_F(FrontierTest, the_market_sells_once_after_a_side_is_chosen) {
    const SupplyOffer offer{.price = 12, .stones = 2, .snares = 3};
    session.change().gold = 20;
    // The hunter can afford this, so it is the missing pledge that stops the sale.
    EXPECT_FALSE(deeds::buy_frontier_supply(session, offer));
    EXPECT_TRUE(deeds::pledge_frontier_market(session, MarketSide::merchant));
    EXPECT_FALSE(deeds::pledge_frontier_market(session, MarketSide::warden));
    // One gold more than the hunter has.
    EXPECT_FALSE(deeds::buy_frontier_supply(session, {.price = 21}));
    EXPECT_TRUE(deeds::buy_frontier_supply(session, offer));
    // Now the price is no obstacle, but the one purchase has been made.
    EXPECT_FALSE(deeds::buy_frontier_supply(session, {.price = 1}));
    session.login("Ana");
    // 20 less the 12 paid. Neither the refused offers nor the new login changed it.
    EXPECT_EQ(session.hunter().gold, 8);
    EXPECT_EQ(session.hunter().snares, 3);
    session.set_coop_role(CoopRole::guest);
    EXPECT_FALSE(deeds::pledge_frontier_market(session, MarketSide::warden));
}

TEST_F(FrontierTest, prices_depend_on_what_the_hunter_did) {
    struct Case {
        PoliticalContract contract;
        EnvoyOutcome envoy;
        int base, merchant;
    };
    // The last two columns are the base price and what the merchants' side pays. Favour lowers 12
    // to 9 and a safe envoy to 7, while vengeance and a lost envoy raise it to 14. A base of 2
    // falls to 1, not to nothing, and 0 stays 0. The wardens' side pays the base throughout.
    const Case cases[]{
        {none, EnvoyOutcome::none, 12, 12},   {favored, EnvoyOutcome::none, 12, 9},
        {favored, EnvoyOutcome::safe, 12, 7}, {avenged, EnvoyOutcome::lost, 12, 14},
        {favored, EnvoyOutcome::safe, 2, 1},  {favored, EnvoyOutcome::lost, 0, 0},
    };
    for (const Case& c : cases) {
        const Frontier frontier{.political_contract = c.contract, .marches_envoy_outcome = c.envoy};
        EXPECT_EQ(frontier::frontier_market_price(frontier, c.base, MarketSide::merchant), c.merchant);
        EXPECT_EQ(frontier::frontier_market_price(frontier, c.base, MarketSide::warden), c.base);
    }
}

TEST_F(FrontierTest, only_sparing_the_father_gives_the_trophy) {
    const std::string& spell = political_contract().spell.id;
    const std::string& trophy = political_contract().trophy.id;
    // A step is accepted only in its turn: sparing him requires having witnessed first.
    EXPECT_FALSE(deeds::advance_political_contract(session, spared));
    for (PoliticalContract step : {witnessed, spared})
        EXPECT_TRUE(deeds::advance_political_contract(session, step));
    session.save();
    const HunterState before = session.hunter();
    folder.block(session.save_path());
    EXPECT_FALSE(deeds::advance_political_contract(session, favored));
    EXPECT_EQ(session.hunter(), before);
    folder.unblock(session.save_path());
    EXPECT_TRUE(deeds::advance_political_contract(session, favored));
    EXPECT_FALSE(deeds::advance_political_contract(session, favored));
    session.login("Ana");
    EXPECT_EQ(count(trophy), 1u);
    EXPECT_TRUE(session.skill_def(spell));

    // Another hunter starts the contract from the beginning and takes the other branch, which
    // gives the spell but no trophy.
    session.login("Bia");
    for (PoliticalContract step : {witnessed, slain, pursuit, avenged})
        EXPECT_TRUE(deeds::advance_political_contract(session, step));
    EXPECT_EQ(count(trophy), 0u);
    EXPECT_TRUE(session.skill_def(spell));
}

TEST_F(FrontierTest, the_bounty_requires_the_delivery_and_the_kill) {
    const MerchantBounty& bounty = contract_table().merchant_bounty;
    // The kill may come before the delivery and still counts later, but it is not enough alone.
    deeds::record_myth_boss(session, bounty.target);
    EXPECT_FALSE(deeds::claim_merchant_bounty(session));
    deeds::record_marches_envoy_outcome(session, EnvoyOutcome::lost);
    deeds::record_marches_delivery(session);
    // This is the outcome that stands: the loss reported before the delivery and the one reported
    // after this leave no trace.
    deeds::record_marches_envoy_outcome(session, EnvoyOutcome::safe);
    deeds::record_marches_envoy_outcome(session, EnvoyOutcome::lost);
    EXPECT_EQ(session.hunter().frontier.marches_envoy_outcome, EnvoyOutcome::safe);
    EXPECT_TRUE(deeds::claim_merchant_bounty(session));
    EXPECT_FALSE(deeds::claim_merchant_bounty(session));
    EXPECT_EQ(session.hunter().stones, bounty.stones);
}

// --- settlements ---

TEST_F(FrontierTest, crimes_are_recorded_per_world) {
    // Reads the session's hunter anew on every call, so it also shows the state after a new login.
    auto law = [&](HuntSeed seed) { return frontier::watch_town_record(session.hunter().frontier, seed); };
    // Nobody is wanted yet, so there is nobody to arrest.
    EXPECT_FALSE(deeds::record_watch_town_arrest(session, 42));
    EXPECT_TRUE(deeds::record_watch_town_assault(session, 42));
    // Already wanted in this world, so a second assault changes nothing.
    EXPECT_FALSE(deeds::record_watch_town_assault(session, 42));
    EXPECT_FALSE(law(43).wanted);
    EXPECT_TRUE(deeds::record_watch_town_arrest(session, 42));
    session.login("Ana");
    // The arrest clears the wanted flag but leaves a 1 in the record, and both survive the login.
    EXPECT_EQ(law(42), (WatchTownLaw{false, 1}));
    // The hunter is no longer wanted, so this refusal can only come from the role.
    session.set_coop_role(CoopRole::host);
    EXPECT_FALSE(deeds::record_watch_town_assault(session, 42));
}

TEST_F(FrontierTest, injured_travellers_stay_injured_elsewhere) {
    constexpr std::string_view traveller = "core.inhabitant.tessa", stays = "core.inhabitant.tracker";
    auto injured = [&](std::int64_t seed, std::string_view site, std::string_view who) {
        return frontier::settlement_injured(session.hunter().frontier, {seed, site, who});
    };
    EXPECT_FALSE(deeds::record_settlement_injury(session, {7, "watch", "core.inhabitant.nobody"}));
    EXPECT_TRUE(deeds::record_settlement_injury(session, {7, "trail:7:0:0", traveller}));
    // A traveller's injury holds for the whole world, so another site of world 7 has nothing new
    // to record.
    EXPECT_FALSE(deeds::record_settlement_injury(session, {7, "watch", traveller}));
    EXPECT_TRUE(deeds::record_settlement_injury(session, {7, "watch", stays}));
    EXPECT_TRUE(injured(7, "haven", traveller));
    EXPECT_FALSE(injured(8, "haven", traveller));
    // Those who stay are injured only at the site where it happened.
    EXPECT_FALSE(injured(7, "haven", stays));
}

TEST_F(FrontierTest, some_facts_require_others) {
    auto knows = [&](std::string_view fact) {
        return frontier::knows_settlement_fact(session.hunter().frontier, fact);
    };
    deeds::learn_settlement_facts(session, "core.inhabitant.tracker");
    EXPECT_TRUE(knows("core.fact.the_fare"));
    EXPECT_FALSE(knows("core.fact.the_door_behind"));
    deeds::learn_settlement_facts(session, "core.inhabitant.hild");
    // The same person has more to tell once hild has been heard, so facts that were held back are
    // not lost.
    deeds::learn_settlement_facts(session, "core.inhabitant.tracker");
    EXPECT_TRUE(knows("core.fact.the_door_behind"));
}

// --- lairs ---

struct ClearedLair : LairRun {
    // An empty quest means an ordinary run, as legendary() looks at nothing else.
    std::string lair = "core.lair.cave", quest;
    int shards = 3;
    bool done = true, settled = false;

    bool finished() const override { return done; }
    const std::string& lair_id() const override { return lair; }
    // Paying a run sets settled through mark_paid, and from then on there are no spoils. That is
    // how one run object can pay only once.
    std::optional<Spoils> spoils() const override {
        return settled ? std::nullopt : std::optional<Spoils>({shards, true});
    }
    bool legendary() const override { return !quest.empty(); }
    const std::string& quest_id() const override { return quest; }
    ItemRecord reward(int) const override {
        return {.base_id = "core.item.prize", .name = "Prize", .slot = "ring"};
    }
    void mark_paid() override { settled = true; }
};

TEST_F(FrontierTest, a_lair_pays_once_per_run_and_gives_each_prize_once) {
    // Takes the run by value, so only the copy is marked as paid and each call counts as a new
    // run. To test one run twice, pass the object to the deed itself, as is done with first.
    auto clear = [&](ClearedLair run) { return deeds::record_hunt_dungeon_clear(session, run); };
    ClearedLair legendary;
    legendary.quest = "q";
    fill_bag();
    EXPECT_FALSE(clear(legendary)) << "the ordinary way comes first";
    ClearedLair unfinished;
    unfinished.done = false;
    EXPECT_FALSE(deeds::record_hunt_dungeon_clear(session, unfinished));

    ClearedLair first;
    session.save();
    const HunterState before = session.hunter();
    folder.block(session.save_path());
    // A failed save must not settle the run either, or the same object could not pay below.
    EXPECT_FALSE(deeds::record_hunt_dungeon_clear(session, first));
    EXPECT_EQ(session.hunter(), before);
    folder.unblock(session.save_path());
    const DungeonClearResult won = deeds::record_hunt_dungeon_clear(session, first);
    EXPECT_EQ(won.status, DungeonClearResult::ordinary);
    // The ordinary prize is the lair's own, not the one from reward(), and it carries the lair's
    // id where a legendary one carries its quest.
    EXPECT_EQ(won.item.base_id, "core.item.slagstride_boots");
    EXPECT_EQ(won.item.dungeon_quest, "core.lair.cave");
    EXPECT_EQ(won.destination, Destination::stash);
    EXPECT_EQ(won.cosmetic->id, "core.cosmetic.summit_frost");
    EXPECT_EQ(deeds::record_hunt_dungeon_clear(session, first).status, DungeonClearResult::already_claimed);
    // Still 3, so the repeated claim of the same run added no shards.
    EXPECT_EQ(session.hunter().workshop.materials.at("bell_shard"), 3);

    // A new run of the same lair, but its prize is already owned.
    EXPECT_TRUE(clear(ClearedLair()).item.empty());
    EXPECT_EQ(clear(legendary).item.dungeon_quest, "q");
    EXPECT_TRUE(lairs::hunt_dungeon_claimed(session.hunter(), "core.lair.cave"));
    // One below the limit, so only 1 of the run's 3 shards fits; the result reports what was
    // added, not what was offered.
    session.change().workshop.materials["bell_shard"] = materials::limit - 1;
    const DungeonClearResult again = clear(legendary);
    EXPECT_EQ(again.status, DungeonClearResult::already_claimed);
    EXPECT_EQ(again.shards, 1);
}

TEST_F(FrontierTest, a_lair_pays_a_host_whose_guests_have_left) {
    // The rest makes sense only with a running party, hence ASSERT.
    ASSERT_TRUE(session.begin_host_party(7777, "Ana", "core.class.mage"));
    fill_bag();
    ClearedLair run;
    const DungeonClearResult won = deeds::record_hunt_dungeon_clear(session, run);
    EXPECT_EQ(won.status, DungeonClearResult::ordinary);
    EXPECT_EQ(won.destination, Destination::next_party) << "parties never visit the chest";
}

TEST_F(FrontierTest, a_cleared_lair_is_reported_until_the_collection_has_saved_it) {
    // Stands in for the collection: it notes which lairs it is asked to record, and works decides
    // whether that succeeds. The deeds are never handed the book, so they reach it through the
    // session it is built with.
    struct Book : LairBook {
        using LairBook::LairBook;
        std::vector<std::string> asked;
        bool works = false;
        bool record_clear(std::string_view lair) override {
            asked.emplace_back(lair);
            return works;
        }
    };
    ClearedLair branch, chapter;
    chapter.lair = "fen_bells.lair.reed_crypt";
    Book book(session);
    deeds::record_hunt_dungeon_clear(session, branch);
    EXPECT_TRUE(book.asked.empty()) << "no rush leads through these";
    // The book is asked but fails, so no rush opens and the report stays due.
    EXPECT_FALSE(deeds::record_hunt_dungeon_clear(session, chapter).rush_unlocked);
    book.works = true;
    // The first login reports the clear again, this time with success; the second has nothing left
    // to report. With the failed attempt that makes 2.
    session.login("Ana");
    session.login("Ana");
    EXPECT_EQ(book.asked.size(), 2u);
    EXPECT_TRUE(lairs::is_reported(session.hunter(), chapter.lair));
    // The copy was already paid, so settled is reset to make it a new run. Every such run is
    // reported, even though the lair is known.
    ClearedLair again = chapter;
    again.settled = false;
    deeds::record_hunt_dungeon_clear(session, again);
    EXPECT_EQ(book.asked.size(), 3u) << "it counts them";
}

}
