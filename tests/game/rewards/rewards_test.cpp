/*
 * Kills creatures on a small stage and checks what the hunter gets: experience, loot, records,
 * eggs, trophies and messages. The fixture wires the reward encounters to one session. A kill
 * leaves pickups on GroundLoot, gather() walks the hunter over them, and the result is read from
 * the session's hunter, while heard() collects the messages sent on the way. The session outlives
 * each stage, so a test can rebuild the stage with open() and keep what was earned. Loot stays
 * where it fell until it is collected or removed, so later counts in a test include earlier drops.
 */
#include "game/bosses/make_creature.hpp"
#include "game/bosses/rival_hunter.hpp"
#include "game/bosses/rival_roster.hpp"
#include "game/content/creatures.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/content/regional_legends.hpp"
#include "game/creatures/creature.hpp"
#include "game/items/armor_sets.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/rarity.hpp"
#include "game/population/great_homes.hpp"
#include "game/rewards/hunt_eggs.hpp"
#include "game/rewards/kill_rewards.hpp"
#include "game/session/deeds/belongings.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/settings/display.hpp"
#include "game/stage/happenings.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

class RewardsTest : public testing::Test {
protected:
    // The login comes first, because open() builds the stage's Hunter from the session.
    RewardsTest() {
        session.login("Mira");
        open(true);
    }

    // The encounters that reward a hunter, on a stage with nobody else.
    void open(bool records) {
        // Replacing the stage destroys the old one with its creatures and encounters, so
        // references taken before this call must not be used afterwards. The three raw pointers
        // are set again below.
        stage = std::make_unique<Stage>();
        player = &stage->add(std::make_unique<Hunter>(session));
        // Drops is opened before the encounters that take it by reference, and GreatKills before
        // KillRewards for the same reason.
        drops = &stage->open(std::make_unique<Drops>(session, *player, records));
        auto& great = stage->open(std::make_unique<GreatKills>(session, *player, *drops, records));
        stage->open(std::make_unique<KillRewards>(session, *player, *drops, great, records));
        eggs = &stage->open(std::make_unique<HuntEggs>(session, *player, *drops));
    }

    const HunterState& hunter() const { return session.hunter(); }
    GroundLoot& ground() { return stage->show<GroundLoot>(); }

    // Makes a foe whose loot is fixed: exactly 7 gold and no chance of stones, snares, items or
    // essence. A test then switches on just the drop that it is about, and the number of gold
    // pickups tells how many such foes died.
    std::unique_ptr<Creature> creature(CreatureKind kind = CreatureKind::stalker, int level = 1,
                                       CreatureRank rank = CreatureRank::regular) {
        auto made = std::make_unique<Creature>(kind, rank);
        made->spawn_level_override = level;
        made->place = made->pack_anchor = {200, 0};
        made->loot = {.gold_min = 7,
                      .gold_max = 7,
                      .stone_chance = 0,
                      .snare_chance = 0,
                      .item_chance = 0,
                      .drops_essence = false};
        return made;
    }
    // The stage owns the creature from here on, so callers have to read or change it before they
    // hand it over.
    void kill(std::unique_ptr<Creature> made) { stage->add(std::move(made)).take_damage({.amount = 1e9f}); }
    void kill(int times, int level = 1) {
        for (int i = 0; i < times; ++i) kill(creature(CreatureKind::stalker, level));
    }

    // The rectangle is a corner and a size, so it covers -1000 to 1000 on both axes. Loot farther
    // out is not listed.
    std::vector<Pickup*> lying() { return ground().within({{-1000, -1000}, {2000, 2000}}); }
    std::vector<Pickup*> lying(PickupKind kind) {
        std::vector<Pickup*> found = lying();
        std::erase_if(found, [&](const Pickup* pickup) { return pickup->kind != kind; });
        return found;
    }
    // Walks over everything on the ground.
    void gather() {
        std::vector<Vec2> places;  // a copy, because pickups disappear
        for (const Pickup* pickup : lying()) places.push_back(pickup->at);
        // Pickups are collected during a step, so the hunter needs one at each place. What cannot
        // be taken stays where it is.
        for (const Vec2 at : places) {
            player->teleport(at);
            stage->step();
        }
    }
    // Adds runes until add_item refuses one, so the tests do not depend on the size of the bag.
    void fill_bag() {
        while (deeds::add_item(session, items::make_rune("rune_of_echoes"))) {
        }
    }
    template <class Told>
    std::vector<Told> heard(const std::function<void()>& during) {
        std::vector<Told> all;
        // The connection ends with this function, so only messages sent while `during` runs are
        // collected. They are copied and stay valid after the stage has moved on.
        auto hears = stage->hear<Told>([&](const Told& told) { all.push_back(told); });
        during();
        return all;
    }

    // Members are destroyed in reverse order: the stage goes before the session that its
    // encounters refer to, and the session before its folder. The raw pointers own nothing; they
    // point into the stage.
    TestFolder folder;
    Session session;
    std::unique_ptr<Stage> stage;
    Hunter* player = nullptr;
    Drops* drops = nullptr;
    HuntEggs* eggs = nullptr;
};

// --- rewards of a kill, and their order ---

TEST_F(RewardsTest, loot_depends_on_the_level_before_the_kill) {
    std::vector<int> gained;
    auto hears = session.level_gained.connect([&](int level) { gained.push_back(level); });
    // Five kills are just too few for level 2, so the sixth one both raises the level and drops
    // the loot examined here.
    kill(5);
    EXPECT_EQ(hunter().level, 1);
    // With full health, the healing at a new level could not be seen.
    player->hp = 1;
    auto last = creature();
    last->loot = {
        .gold_min = 7, .gold_max = 7, .snare_chance = 1, .item_chance = 1, .guaranteed_stone = true};
    kill(std::move(last));
    EXPECT_EQ(hunter().level, 2);
    EXPECT_EQ(gained, std::vector{2});
    EXPECT_EQ(hunter().training.attribute_points, 10);
    EXPECT_EQ(player->hp, player->max_hp);
    // One pile for each of the six kills; gathered together they give 6 * 7 = 42 gold.
    EXPECT_EQ(lying(PickupKind::gold).size(), 6u);
    EXPECT_EQ(lying(PickupKind::stone).size(), 1u);
    EXPECT_EQ(lying(PickupKind::snare).size(), 1u);
    ASSERT_FALSE(lying(PickupKind::item).empty());
    EXPECT_EQ(lying(PickupKind::item)[0]->item->ilvl, 1) << "rolled for the hunter who struck";
    EXPECT_EQ(hunter().gold, 0) << "nobody has picked it up";
    gather();
    EXPECT_EQ(hunter().gold, 6 * 7);
    EXPECT_EQ(hunter().stones, 1);
}

TEST_F(RewardsTest, killing_stronger_foes_gives_more_experience) {
    struct Case {
        int level, foe, bonus;
    };
    // The bonus is one point for each started five levels that the foe is ahead: 5 levels give 1,
    // 6 give 2, 19 give 4 and 45 give 9. A weaker or equal foe gives nothing.
    for (const Case& one :
         {Case{1, 1, 0}, {1, 2, 1}, {1, 6, 1}, {1, 7, 2}, {1, 20, 4}, {55, 100, 9}, {30, 1, 0}}) {
        // Level and bonus are set anew for each case, because the kills before it have changed the
        // same hunter.
        session.change().level = one.level;
        session.change().risk_xp = 0;
        kill(1, one.foe);
        EXPECT_EQ(hunter().risk_xp, one.bonus) << one.level << " against " << one.foe;
    }
}

TEST_F(RewardsTest, dead_hunters_gain_levels_but_are_not_healed) {
    kill(5);
    player->take_damage({.amount = 1e9f});
    ASSERT_TRUE(player->dead);
    // This is the sixth kill, which brings level 2 as it does for the living, but there must be no
    // crest and no healing.
    const auto crests = heard<LevelCrest>([&] { kill(1); });
    EXPECT_EQ(hunter().level, 2);
    EXPECT_TRUE(player->dead);
    EXPECT_LE(player->hp, 0);
    EXPECT_TRUE(crests.empty());
}

TEST_F(RewardsTest, the_first_elite_drops_a_missing_rune) {
    auto guard = creature(CreatureKind::stalker, 1, CreatureRank::boss);
    // With by_rank off, even a creature of boss rank leaves no item and does not count as an
    // elite.
    guard->loot.by_rank = false;
    kill(std::move(guard));
    EXPECT_TRUE(lying(PickupKind::item).empty()) << "the guard of a gate leaves none";
    EXPECT_EQ(hunter().hunt_annals.species.begin()->second.elite, 0);
    const auto kill_elite = [&] {
        auto elite = creature();
        elite->setup_from_entry({}, EliteAffix::swift);
        // Cleared after the setup, so that an item on the ground can only be the granted rune and
        // not a lucky roll.
        elite->loot.item_chance = 0;
        kill(std::move(elite));
    };
    kill_elite();
    ASSERT_EQ(lying(PickupKind::item).size(), 1u);
    EXPECT_EQ(lying(PickupKind::item)[0]->item->slot, "rune");
    EXPECT_TRUE(hunter().rune_granted);

    // Three copies of each rune leave none missing. They are put straight into the inventory, so
    // the size of the bag does not matter.
    for (const RuneDef& rune : items::rune_defs())
        for (int i = 0; i < 3; ++i) session.change().items.inventory.push_back(items::make_rune(rune.key));
    // With the flag still set, the second elite would drop nothing for that reason alone, and the
    // runes in the bag would go untested.
    session.change().rune_granted = false;
    kill_elite();
    // The one item is still the rune of the first elite, which nobody has picked up.
    EXPECT_EQ(lying(PickupKind::item).size(), 1u) << "a few of each are enough";
}

// --- who earns what ---

TEST_F(RewardsTest, what_a_kill_records_depends_on_hunter_and_hunt) {
    struct Case {
        const char *name, *hunter;
        CoopRole role;
        bool wilds, annals, trophies;
    };
    const CreatureEntry legend = dragon_encounters().giants.front().second;
    for (const Case& one : {Case{"alone", "Ana", CoopRole::none, true, true, true},
                            {"alone in a dungeon", "Bea", CoopRole::none, false, true, false},
                            {"hosting without a party", "Caio", CoopRole::host, true, false, false}}) {
        SCOPED_TRACE(one.name);
        // Each case has a hunter of its own, so kills, annals and wardrobe start out empty.
        ASSERT_TRUE(session.login(one.hunter));
        // The role is set before the stage is built and taken back at the end of the case, so the
        // next login starts without one.
        session.set_coop_role(one.role);
        open(one.wilds);
        auto great = creature(CreatureKind::dragon);
        great->setup_legendary(legend);
        kill(std::move(great));
        EXPECT_EQ(hunter().kills, 1);
        EXPECT_FALSE(lying(PickupKind::gold).empty());
        EXPECT_EQ(hunter().hunt_annals.species.empty(), !one.annals);
        // A wardrobe equal to that of a fresh HunterState means that no trophy was added.
        EXPECT_EQ(hunter().wardrobe == HunterState().wardrobe, !one.trophies);
        session.set_coop_role(CoopRole::none);
    }
}

// Cinderwastes open for hunters who have felled enough beasts that run straight at them.
TEST_F(RewardsTest, rivals_count_as_the_beasts_that_they_fight_like) {
    // The progress adds up over the three rivals: 1 after the first, 2 after the second, and still
    // 2 after the one that does not run.
    const std::string_view goal = "core.achievement.stand_your_ground";
    int counted = 0;
    for (const auto& [rival, runs] :
         {std::pair("vesper_quickstep", true), {"orchard_reeve", true}, {"dusk_revenant", false}}) {
        kill(std::make_unique<RivalHunter>("core.arena." + std::string(rival)));
        counted += runs;
        EXPECT_EQ(value_or_default(hunter().biomes.progress, goal), counted) << rival;
    }
}

// --- picking up ---

TEST_F(RewardsTest, items_stay_on_the_ground_if_the_bag_is_full) {
    fill_bag();
    drops->drop_item(items::make_rune("rune_of_cinders"), {{50, 0}});
    drops->drop(PickupKind::gold, 5, {{50, 0}});
    // The uid tells this rune apart from those that fill the bag when it is looked for at the end.
    const std::int64_t uid = lying(PickupKind::item)[0]->item->uid;
    const auto texts = heard<FloatingText>([&] {
        for (int i = 0; i < 5; ++i) gather();
    });
    // Five walks over the same rune must give one warning, not five. The gold beside it needs no
    // room and is taken.
    EXPECT_EQ(std::ranges::count(texts, std::string("msg_bag_full"), &FloatingText::key), 1);
    EXPECT_EQ(hunter().gold, 5);
    ASSERT_EQ(lying(PickupKind::item).size(), 1u);

    // Frees a single place, which is just enough for the waiting rune.
    deeds::destroy_item(session, hunter().items.inventory[0].uid);
    gather();
    EXPECT_EQ(ground().size(), 0u);
    EXPECT_TRUE(belongings::find_item(hunter(), uid));
}

TEST_F(RewardsTest, nothing_falls_into_water_where_hunters_cannot_go) {
    // A world with land only where x is below 10. The search for a walkable place returns its
    // centre unchanged, so it adds no randomness to where loot lands.
    struct Shore : WorldQueries {
        bool is_walkable(Vec2 at) const override { return at.x < 10; }
        Vec2 random_walkable_in_ring(Vec2 center, float, float, Rng&, bool) const override { return center; }
        Vec2 spawn_point() const override { return {0, 0}; }
    } shore;
    Stage lake(shore);
    auto& fisher = lake.add(std::make_unique<Hunter>(session));
    auto& loot = lake.open(std::make_unique<Drops>(session, fisher, true));
    // The second point, at x = 60, lies in the water, so the gold has to come down short of it.
    loot.drop(PickupKind::gold, 5, {{0, 0}, {60, 0}});
    for (const Pickup* pickup : lake.show<GroundLoot>().within({{-100, -100}, {200, 200}}))
        EXPECT_TRUE(shore.is_walkable(pickup->at)) << pickup->at.x;
    // If the gold had been lost, the loop above would have had nothing to check.
    EXPECT_EQ(lake.show<GroundLoot>().size(), 1u);
}

TEST_F(RewardsTest, each_pickup_is_collected_once) {
    drops->drop(PickupKind::gold, 20, {{0, 0}});
    // The id is kept instead of the pickup, which is gone after the first collection.
    const PickupId id = lying(PickupKind::gold)[0]->id;
    player->teleport(lying(PickupKind::gold)[0]->at);
    auto& companion = stage->add(std::make_unique<Body>());
    // Standing exactly at the reach is already too far; the companion has to be closer.
    companion.teleport(player->place + Vec2(GroundLoot::companion_reach, 0));
    EXPECT_FALSE(ground().collect_for_companion(id, companion)) << "too far away";
    companion.teleport(player->place);
    EXPECT_TRUE(ground().collect_for_companion(id, companion));
    EXPECT_FALSE(ground().collect_for_companion(id, companion));
    // The hunter stands on the same spot, so this step would pay a second time if the gold were
    // still there. The total has to stay at 20.
    stage->step();
    EXPECT_EQ(hunter().gold, 20);
}

TEST_F(RewardsTest, found_gear_is_put_into_empty_slots) {
    const ItemRecord ring = items::make_fixed_gear("core.item.palecrown_signet", "", 20);
    // Two equal rings: the first goes on the empty finger, and the second finds the slot taken and
    // lands in the bag.
    drops->drop_item(ring, {{50, 0}});
    drops->drop_item(ring, {{50, 0}});
    EXPECT_EQ(lying(PickupKind::item)[0]->item->required_attribute, 29);
    gather();
    EXPECT_EQ(hunter().items.equipment[GearSlot::ring].base_id, ring.base_id);
    EXPECT_EQ(hunter().items.inventory.size(), 1u);
}

TEST_F(RewardsTest, a_better_find_is_announced) {
    ItemRecord worn = items::make_fixed_gear("core.item.palecrown_signet", "", 1);
    worn.affixes = {{"damage", 10, {}, {}}};
    // The equipped ring is a copy. It keeps its damage of 10 while `worn` is changed below to
    // serve as the find.
    session.change().items.equipment[GearSlot::ring] = worn;
    struct Case {
        double damage;
        int forged;  // what is worn
        std::string_view says;
    };
    // A damage of 12 beats the worn 10 and 9 does not. Once the worn ring is forged to +5, the
    // same 12 gets a message of its own.
    for (const Case& c : {Case{12, 0, "msg_find_better"}, {9, 0, "msg_found"}, {12, 5, "msg_find_forge"}}) {
        session.change().items.equipment[GearSlot::ring].upgrade_tier = c.forged;
        worn.affixes[0].value = c.damage;
        drops->drop_item(worn, {{50, 0}});
        const std::vector<Collected> taken = heard<Collected>([&] { gather(); });
        ASSERT_EQ(taken.size(), 1u);
        EXPECT_EQ(taken[0].says.back().key, c.says) << c.damage << " beside +" << c.forged;
    }
}

TEST_F(RewardsTest, named_gear_goes_to_the_chest_if_the_bag_is_full) {
    const ItemRecord named = items::make_fixed_gear("core.item.oven_door", "", 1);
    // The helm slot is taken by the same piece, so the find cannot simply be put on and has to
    // look for another place.
    session.change().items.equipment[GearSlot::helm] = named;
    while (deeds::add_item(session, items::make_rune("rune_of_echoes"))) {
    }
    drops->drop_item(items::make_rune("rune_of_echoes"), {{50, 0}});
    drops->drop_item(named, {{50, 0}});
    gather();
    // The ordinary rune stays on the ground; only the named piece may go to the chest.
    EXPECT_EQ(lying(PickupKind::item).size(), 1u);
    ASSERT_EQ(hunter().items.stash.size(), 1u);
    EXPECT_EQ(hunter().items.stash[0].base_id, named.base_id);
}

// The chest is in the Haven, where only the player's own hunter goes.
TEST_F(RewardsTest, a_partys_hunter_gets_rewards_from_the_chest_at_the_next_party) {
    // The stage is built after the party has begun, so that its Hunter and encounters start with
    // the party's hunter.
    const auto begin_party = [&] {
        ASSERT_TRUE(session.begin_host_party(7377, "Mira", "core.class.reaver"));
        open(true);
    };
    const ItemRecord named = items::make_fixed_gear("core.item.oven_door", "", 1);
    begin_party();
    session.change().items.equipment[GearSlot::helm] = named;
    fill_bag();
    drops->drop_item(named, {{50, 0}});
    gather();
    EXPECT_EQ(lying(PickupKind::item).size(), 1u) << "the find waits for room in the bag";
    // The reward of a rival goes into the chest even though the bag is full, and the hint says
    // that it can be had at the next party.
    const auto hints =
        heard<FieldHint>([&] { kill(std::make_unique<RivalHunter>("core.arena.bloodwarrant")); });
    ASSERT_EQ(hunter().items.stash.size(), 1u);
    EXPECT_EQ(std::ranges::count(hints, std::string("msg_rival_reward_next_party"), &FieldHint::key), 1);

    const std::int64_t won = hunter().items.stash[0].uid;
    deeds::destroy_item(session, hunter().items.inventory[0].uid);
    // The stage goes first, because its encounters work on the hunter that ends with the party.
    // Until open() runs again, player, drops and eggs point to nothing.
    stage.reset();
    session.end_host_party();
    begin_party();
    // Beginning the next party moves the reward from the chest into the place freed in the bag,
    // with its uid unchanged.
    EXPECT_TRUE(belongings::find_item(hunter(), won));
    EXPECT_TRUE(hunter().items.stash.empty());
    stage.reset();
    session.end_host_party();
}

TEST_F(RewardsTest, the_last_piece_of_a_set_is_announced) {
    const ArmorSetDef& set = *items::armor_set_of(items::make_fixed_gear("core.item.oven_door", "", 1));
    const std::string last = set.pieces.rbegin()->second;
    // The other pieces lie in the chest, so a set counts as complete without being worn or
    // carried.
    for (const auto& [slot, piece] : set.pieces)
        if (piece != last) session.change().items.stash.push_back(items::make_fixed_gear(piece, "", 1));
    for (const std::size_t told : {1, 0}) {  // a second copy completes nothing
        drops->drop_item(items::make_fixed_gear(last, "", 1), {{50, 0}});
        std::vector<FieldHint> hints = heard<FieldHint>([&] { gather(); });
        std::erase_if(hints, [](const FieldHint& hint) { return hint.key != "msg_set_whole"; });
        EXPECT_EQ(hints.size(), told);
    }
}

TEST_F(RewardsTest, a_complete_starter_set_is_announced_only_if_it_is_useful) {
    auto ring = [](std::string_view base, double damage) {
        ItemRecord item = items::make_fixed_gear(base, "", 1);
        item.affixes = {{"damage", damage, {}, {}}};
        return item;
    };
    for (const auto& [found, told] : {std::pair(12, 1), {9, 0}}) {
        // Empties bag, chest and equipment, so that the ring found in the first case cannot
        // complete the set in the second.
        session.change().items = {};
        session.change().items.equipment[GearSlot::amulet] =
            items::make_fixed_gear("core.item.duskwarden_amulet", "", 1);
        session.change().items.equipment[GearSlot::ring] = ring("core.item.postage_due", 10);
        // The amulet is worn already, so this ring completes the pair. With a damage of 12 it
        // beats the worn 10 and is announced; with 9 it is not.
        drops->drop_item(ring("core.item.palecrown_signet", found), {{50, 0}});
        const auto hints = heard<FieldHint>([&] { gather(); });
        EXPECT_EQ(std::ranges::count(hints, std::string("msg_set_whole"), &FieldHint::key), told) << found;
    }
}

TEST_F(RewardsTest, high_levels_find_plain_gear_only_for_empty_slots) {
    // The same ring goes into every slot, whether it fits or not, because it only matters that the
    // slot is taken. The helm is then cleared to be the one empty slot.
    for (ItemRecord& worn : session.change().items.equipment.worn)
        worn = items::make_fixed_gear("core.item.palecrown_signet", "", 1);
    session.change().items.equipment[GearSlot::helm] = {};
    struct Case {
        int level;
        items::LootSource source;
        int plainest;  // rank of the lowest rarity
    };
    constexpr auto kill = items::LootSource::kill, legend = items::LootSource::legendary;
    // From the kills, the plainest rarity rises to rank 1 at level 60 and is 2 at levels 80 and
    // 100. A legendary source gives at least rank 2 at level 79 and rank 3 at level 90.
    for (const auto& [level, source, plainest] : {Case{59, kill, 0},
                                                  {60, kill, 1},
                                                  {80, kill, 2},
                                                  {100, kill, 2},
                                                  {79, legend, 2},
                                                  {90, legend, 3}}) {
        session.change().level = level;
        // Each level drops its loot at a spot of its own, such as 29500 for 59 and 30000 for 60,
        // so the search within 50 units finds only its own pieces.
        const Vec2 place(500.0f * static_cast<float>(level), 0);
        // So many rolls make it very likely that the lowest possible rarity turns up for the helm
        // as well as for the other slots.
        for (int i = 0; i < 200; ++i) drops->drop_gear({.source = source}, {place});
        int helm = 9, other = 9;
        for (const Pickup* pickup : ground().within(Rect{place, {}}.grown(50))) {
            int& least = pickup->item->slot == "helm" ? helm : other;
            least = std::min(least, items::rarity_rank(pickup->rarity()));
        }
        // The empty helm slot ignores the hunter's level: kills still offer rank 0 there, and
        // legendary sources rank 2.
        EXPECT_EQ(helm, source == kill ? 0 : 2) << level;
        EXPECT_EQ(other, plainest) << level;
    }
}

TEST_F(RewardsTest, companions_fetch_the_best_available_loot) {
    auto& companion = stage->add(std::make_unique<Body>());
    // Asks anew at each call, because the answer changes with the loot, the display setting and
    // the bag.
    auto sees = [&] { return ground().nearby_companion_loot(companion, *player); };
    drops->drop_egg({.uid = 1, .species = "x"}, {{0, 0}});
    // Companions leave eggs for the hunter.
    EXPECT_FALSE(sees());
    drops->drop(PickupKind::gold, 5, {{40, 0}});  // out of the hunter's reach
    ASSERT_TRUE(sees());
    EXPECT_EQ(sees()->kind, PickupKind::gold);
    ItemRecord rare = items::make_rune("rune_of_cinders");
    rare.rarity = "rare";
    drops->drop_item(rare, {{60, 0}});
    EXPECT_EQ(sees()->kind, PickupKind::item) << "rarer, though farther away";
    // A rarity that the player has hidden is not fetched either, so the choice falls back to the
    // gold.
    display::set_loot_rarity_visible(false, "rare");
    EXPECT_EQ(sees()->kind, PickupKind::gold);
    // Shown again, so that only the full bag can be the reason when the rune is passed over below.
    // The setting also lives outside the fixture and would carry over to other tests.
    display::set_loot_rarity_visible(true, "rare");
    fill_bag();
    stage->step();
    EXPECT_EQ(sees()->kind, PickupKind::gold);
}

// Each guest has their own luck and their own bag.
TEST_F(RewardsTest, guests_get_gear_of_their_own) {
    // Stands in for the guests' inventories: it refuses everything while `full` is set and
    // otherwise remembers what it was given.
    struct Bags : GuestBags {
        std::vector<ItemRecord> given;
        bool full = true;
        bool finds_gear(const Hunter&) const override { return true; }
        bool give(Hunter&, const ItemRecord& item) override {
            if (!full) given.push_back(item);
            return !full;
        }
    } bags;
    drops->guests = &bags;
    Session other;
    auto& near = stage->add(std::make_unique<Hunter>(other, HunterRole::guest));
    auto& far = stage->add(std::make_unique<Hunter>(other, HunterRole::guest));
    // The drop at 200 is 100 units from the near guest and 500 from the far one. Two items
    // therefore mean one for the host and one for the near guest, and none for the far one.
    near.teleport({300, 0});
    far.teleport({700, 0});
    drops->drop_gear({}, {{200, 0}});
    const auto items = lying(PickupKind::item);
    ASSERT_EQ(items.size(), 2u);
    EXPECT_NE(items[0]->item->uid, items[1]->item->uid);

    // The second item is the guest's. It has to wait on the ground until there is room, as the
    // host's own finds do.
    near.teleport(items[1]->at);
    stage->step();
    EXPECT_EQ(ground().size(), 2u) << "the guest's bag is full";
    bags.full = false;
    stage->step();
    EXPECT_EQ(bags.given.size(), 1u);
    EXPECT_EQ(ground().size(), 1u);
    EXPECT_TRUE(hunter().items.inventory.empty());
}

// It never wakes for this host again.
TEST_F(RewardsTest, a_host_gets_a_share_of_a_legend_that_friends_felled_far_away) {
    struct Bags : GuestBags {
        bool finds_gear(const Hunter&) const override { return true; }
        bool give(Hunter&, const ItemRecord&) override { return false; }
    } bags;
    drops->guests = &bags;
    for (const RegionalLegend& legend : regional_legends()) {
        auto great = creature(CreatureKind::dragon);
        great->setup_legendary(legend.boss);
        // The hunter stands 4800 units from the kill and does not walk there, so the legend's item
        // must go straight into the bag.
        player->teleport({5000, 0});
        kill(std::move(great));
        const auto& bag = hunter().items.inventory;
        // A repeatable legend can be felled again, so its loot is not handed over from afar.
        EXPECT_EQ(std::ranges::count(bag, legend.boss.regional_loot->id, &ItemRecord::base_id),
                  legend.repeatable ? 0 : 1);
    }
}

// --- eggs ---

TEST_F(RewardsTest, an_egg_that_cant_be_saved_is_tried_again) {
    std::vector<TextValue> told;
    const Connection hears = stage->hear<FieldHint>([&](const FieldHint& hint) { told = hint.with; });
    // A copy, so that the certain egg does not change the catalog's entry.
    CreatureEntry species = *creature_entry("core.creature.gloamfen_stalker");
    species.egg_chance = 1;
    auto parent = creature();
    parent->setup_from_entry(species);
    kill(std::move(parent));
    ASSERT_EQ(lying(PickupKind::egg).size(), 1u);
    // Copied, because the pickup is gone by the time the stored pet is compared with it.
    const PetRecord egg = *lying(PickupKind::egg)[0]->egg;
    EXPECT_EQ(egg.species, species.id);
    EXPECT_GT(egg.chassis.base_hp, 0);

    const files::Path save = session.save_path();
    // The save has to exist before its path is blocked. With the path blocked, picking up the egg
    // fails, and the hunter must not own a pet that is not on disk.
    ASSERT_TRUE(session.save());
    TestFolder::block(save);
    player->teleport(lying(PickupKind::egg)[0]->at);
    stage->step();
    EXPECT_TRUE(hunter().companions.pets.empty());
    TestFolder::unblock(save);
    // At sixty steps a second, two seconds are 120 steps. After 110 the egg must still wait; the
    // 20 that follow carry it past the next try.
    for (int i = 0; i < 110; ++i) stage->step();
    EXPECT_TRUE(hunter().companions.pets.empty()) << "tried again every two seconds";
    for (int i = 0; i < 20; ++i) stage->step();
    ASSERT_EQ(hunter().companions.pets.size(), 1u);
    EXPECT_EQ(hunter().companions.pets[0], egg);
    EXPECT_EQ(told, std::vector<TextValue>{species.name}) << "the egg's quality would look like progress";
    EXPECT_TRUE(lying(PickupKind::egg).empty());
}

TEST_F(RewardsTest, only_species_that_can_be_captured_drop_eggs) {
    for (bool possible : {true, false}) {
        int laid = 0;
        // Both passes start from the same seed, so the difference between them comes from
        // `possible` and not from luck.
        eggs->rng.reseed(1);
        for (int i = 0; i < 4000; ++i) {
            auto one = creature();
            one->capture.possible = possible;
            one->loot.gold_min = one->loot.gold_max = 1;
            kill(std::move(one));
            laid += static_cast<int>(lying(PickupKind::egg).size());
            // The ground is cleared after each kill, or an egg would be counted again with every
            // later one.
            for (const Pickup* pickup : lying()) ground().remove(pickup->id);
            if (i % 50 == 0) stage->step();
        }
        EXPECT_EQ(laid > 0, possible);
    }
}

// --- rivals ---

TEST_F(RewardsTest, rivals_who_teach_a_skill_also_drop_their_trophy) {
    const std::vector<RivalHuntEntry> rivals = hunt_entries(load_weekly());
    // Each rival falls twice, so a reward may come with either defeat; the check is made after all
    // of them.
    for (const RivalHuntEntry& entry : rivals)
        for (int defeat = 0; defeat < 2; ++defeat) {
            auto rival = std::make_unique<RivalHunter>(entry.hunter);
            // The technique points into `rivals`, which has to stay unchanged until the rival is
            // dead.
            if (entry.projectile_reward) rival->placed_as.technique = &*entry.projectile_reward;
            kill(std::move(rival));
        }
    for (const auto& [rival, reward] : rivals::reward_table())
        EXPECT_TRUE(rivals::rival_hunter_reward_claimed(hunter(), rival)) << rival;
}

// --- the great ones ---

TEST_F(RewardsTest, the_widow_drops_her_legendary_only_if_it_was_earned) {
    for (const bool earned : {true, false}) {
        CreatureEntry widow = *bridge_giant();
        // The name is read before the drop is removed, because the second case needs it to show
        // that the item is missing.
        const std::string legendary = widow.legendary_drop->item;
        if (!earned) widow.legendary_drop.reset();
        kill(make_creature(widow));
        const std::vector<Pickup*> left = lying(PickupKind::item);
        EXPECT_EQ(std::ranges::count(left, legendary, [](const Pickup* one) { return one->item->base_id; }),
                  earned);
        // Otherwise the legendary of the first case would still be lying there when the second one
        // counts.
        for (const Pickup* pickup : lying()) ground().remove(pickup->id);
    }
}

// The loot is there at once, but no flash may hide a warning that players still have to read.
TEST_F(RewardsTest, the_victory_is_shown_after_the_death_clip) {
    // The case without a warning comes first, because a raised telegraph stays on the shared
    // stage.
    for (bool warned : {false, true}) {
        SCOPED_TRACE(warned ? "a blow is still coming" : "nobody strikes");
        auto colossus = creature(CreatureKind::colossus, 1, CreatureRank::boss);
        colossus->art.key = "terravore_colossus";
        const std::size_t before = lying(PickupKind::gold).size();
        // The warning lasts 9 seconds and so outlives the thirty steps below, which are half a
        // second.
        if (warned) stage->telegraphs.raise({.ground = {.at = {0, 0}, .radius = 20}, .duration = 9});
        auto flashes = heard<ScreenFlash>([&] { kill(std::move(colossus)); });
        EXPECT_TRUE(flashes.empty());
        // The gold of the earlier case is still on the ground, so only the increase is checked.
        EXPECT_EQ(lying(PickupKind::gold).size(), before + 1);
        flashes = heard<ScreenFlash>([&] {
            for (int i = 0; i < 30; ++i) stage->step();
        });
        EXPECT_EQ(flashes.size(), warned ? 0u : 1u);
    }
}

TEST_F(RewardsTest, the_drakeling_requires_killing_both_of_a_pair) {
    // The case with a capture comes first: the victory stays recorded on the hunter, and after a
    // double kill the flag would be set already.
    for (bool caught : {true, false}) {
        SCOPED_TRACE(caught ? "one was caught" : "both were killed");
        auto add = [&](std::string_view species, CreatureKind kind) -> Creature& {
            auto made = creature(kind, 1, CreatureRank::boss);
            made->capture.species = species;
            return stage->add(std::move(made));
        };
        Creature& one = add("core.creature.pyre_sovereign", CreatureKind::dragon);
        Creature& other = add("core.creature.terravore_colossus", CreatureKind::colossus);
        one.pair_with(other);
        const float struck = other.numbers.damage;
        const auto hints = heard<FieldHint>([&] {
            caught ? one.be_captured() : one.take_damage({.amount = 1e9f});
            // The survivor's anger takes effect during a step. Its damage then is 1.2 times what
            // it was if the partner was killed, and unchanged if it was caught.
            stage->step();
            EXPECT_FLOAT_EQ(other.numbers.damage, struck * (caught ? 1 : 1.2f)) << "it avenges the other";
            other.take_damage({.amount = 1e9f});
        });
        EXPECT_EQ(hunter().mounts.mount_duo_victory, !caught);
        // The hint follows only the death of the first, while the victory message below comes in
        // both cases once neither is left.
        EXPECT_EQ(std::ranges::count(hints, std::string("msg_duo_hint"), &FieldHint::key), caught ? 0 : 1);
        EXPECT_EQ(std::ranges::count(hints, std::string("msg_victory_duo"), &FieldHint::key), 1);
    }
}

}
}
