/*
 * Plays out how the open world is populated: packs near the start, sleepers, returning elites,
 * waves, warlords, the dark army and the great ones. A test calls enter() with a level, opens only
 * the systems it needs and lets time pass with run(). Systems that build on others receive them as
 * arguments, so Warlords is opened before Swarms and EliteReturns before OpeningPacks. Creatures
 * enter through wilds->place(), may move from the stage's creatures to its sleepers and back, and
 * are driven by the distance of the hunters, which the tests change by teleporting. The last two
 * tests need no hunt.
 */
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/content/creatures.hpp"
#include "game/items/named_gear.hpp"
#include "game/population/army_battle.hpp"
#include "game/population/dungeon_actors.hpp"
#include "game/population/frontier_packs.hpp"
#include "game/population/great_ones.hpp"
#include "game/population/opening_packs.hpp"
#include "game/population/residency.hpp"
#include "game/population/squads.hpp"
#include "game/population/swarms.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/stage/ground_loot.hpp"
#include "game/stage/happenings.hpp"
#include "game/stage/map_signs.hpp"
#include "tests/game/population/wild_hunt.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {
namespace {

using Population = WildHunt;

TEST_F(Population, fourteen_packs_wait_around_the_start) {
    // The same checks for a newcomer and an experienced hunter; the comparisons with level == 1
    // below must hold in both directions.
    for (int level : {1, 40}) {
        SCOPED_TRACE(level);
        enter(level);
        open<OpeningPacks>(open<EliteReturns>());
        ASSERT_EQ(wilds->opening_packs.size(), 14u);
        ASSERT_GE(awake(), 50u);
        const auto& opener = static_cast<const Creature&>(*stage().creatures.all().front());
        EXPECT_EQ(opener.entry().id, "core.creature.gloamfen_stalker");
        EXPECT_TRUE(opener.loot.guaranteed_stone);
        // At level 1 the first creature is certain to drop an item, and at level 40 it must not
        // be.
        EXPECT_EQ(opener.loot.item_chance == 1, level == 1) << "a newcomer's first find";
        std::set<CreatureRank> ranks;
        int shooters = 0;
        for (const Creature& creature : stage().creatures) {
            // Nothing may stand within the hunter's view at the start.
            EXPECT_FALSE(wilds->swarm_spawn_visible(creature.place, 0));
            EXPECT_TRUE(hunt->world().is_walkable(creature.place));
            // The anchor has to equal one of the listed places exactly, because it tells which
            // pack a creature belongs to.
            const auto pack = std::ranges::find(wilds->opening_packs, creature.pack_anchor);
            ASSERT_NE(pack, wilds->opening_packs.end());
            // The first two packs consist of regular creatures at both levels.
            const bool gentle = pack - wilds->opening_packs.begin() < 2;
            EXPECT_TRUE(!gentle || creature.rank() == CreatureRank::regular);
            shooters += creature.kind() == CreatureKind::wisp;
            ranks.insert(creature.rank());
        }
        // At level 40 all four ranks must occur somewhere in the fourteen packs.
        EXPECT_EQ(ranks.size(), level == 1 ? 1u : 4u);
        EXPECT_EQ(shooters == 0, level == 1) << "newcomers meet no shooters";
        EXPECT_EQ(wilds->roster_at(hunt->player().place).casters.empty(), level == 1)
            << "not in waves, either";
    }
}

TEST_F(Population, a_new_pack_appears_once_and_out_of_sight) {
    enter(10);
    auto& elites = open<EliteReturns>();
    auto& bosses = open<FrontierBosses>();
    auto& rivals = open<FrontierRivals>(hunt_entries({}));
    open<FrontierPacks>(elites, FrontierPacks::Beside{bosses, rivals});
    const Sight eyes = hunt->player().sight;
    std::size_t seen = 0;
    for (int chunk = 1; chunk <= 2; ++chunk) {
        // Two jumps, to about x = 800 and x = 1600, each into ground that hasn't been filled yet.
        hunt->player().teleport(hunt->world().resume_point({800 * chunk, 300}));
        const std::size_t before = awake();
        // 600 steps of 1/60 s are 10 s. Single steps are needed to catch a creature at the place
        // where it appears, before it has walked into view.
        for (int i = 0; i < 600; ++i) {
            const std::size_t known = awake();
            run(1.0 / 60);
            // New creatures are appended, so those of this step begin at the old count.
            for (std::size_t j = known; j < awake(); ++j)
                seen += eyes.around(hunt->player().place).contains(stage().creatures.all()[j]->place);
        }
        EXPECT_GE(awake(), before + 3);
    }
    EXPECT_EQ(seen, 0u);
    const std::size_t settled = awake();
    // The hunter has stayed where it is, so its surroundings must not be filled a second time.
    run(7);
    EXPECT_EQ(awake(), settled);
}

TEST_F(Population, distant_creatures_sleep_and_stay_wounded) {
    enter(5);
    open<Residency>();
    const Vec2 start = hunt->player().place;
    auto& creature = wilds->place(make_creature("brute"), start + Vec2(30, 0), start);
    // The id is kept to prove later that the same creature woke up, not a new one in its place.
    const BodyId id = creature.id();
    creature.hp = 0.37f * creature.max_hp;
    // A burn that outlasts the journey shows whether time stands still for a sleeper.
    creature.ignite(4, 500);
    hunt->player().teleport(hunt->world().resume_point(start + Vec2(1500, 0)));
    run(2.1);
    ASSERT_EQ(awake(), 0u);
    ASSERT_EQ(stage().sleepers().size(), 1u);
    // Read only now, because the burn has gone on until the creature fell asleep.
    const float wounded = creature.hp;
    // A level gained meanwhile must not change a creature that was placed at level 5.
    session.change().level = 9;
    run(5);
    EXPECT_EQ(creature.hp, wounded);

    // Near, but out of sight.
    hunt->player().teleport(hunt->world().resume_point(creature.place + Vec2(540, 0)));
    run(0.1);
    ASSERT_EQ(awake(), 1u);
    EXPECT_EQ(stage().creatures.all().front()->id(), id);
    EXPECT_EQ(creature.spawn_level(), 5);
    // The burn goes on after waking, from where it had stopped.
    EXPECT_LT(creature.hp, wounded);
    EXPECT_TRUE(creature.has_status(Status::ignite));
}

TEST_F(Population, maps_show_sleeping_bosses_but_not_warlords) {
    enter(5);
    open<Residency>();
    const Vec2 start = hunt->player().place, lair = start + Vec2(30, 0);
    wilds->place(make_creature("hag"), lair, lair);
    // Same kind and also asleep, but marked as a warlord; only the one in its lair may appear on
    // the map.
    wilds->place(make_creature("hag"), start, start).placed_as.warlord = true;
    hunt->player().teleport(hunt->world().resume_point(start + Vec2(1500, 0)));
    run(2.1);
    ASSERT_EQ(stage().sleepers().size(), 2u);
    const auto& marks = stage().shown<MapSigns>()->dormant_bosses;
    ASSERT_EQ(marks.size(), 1u);
    EXPECT_EQ(marks.front().position, lair);
}

TEST_F(Population, the_widest_view_in_a_party_keeps_creatures_awake) {
    enter(5);
    const float alone = wilds->wake_distance();
    Hunter& guest = stage().add(std::make_unique<Hunter>(session));
    // A smaller zoom shows more of the world. The guest's wider view counts here although the
    // host's has not changed.
    guest.sight.zoom = 0.3f;
    EXPECT_GT(wilds->wake_distance(), alone + 400);
}

TEST_F(Population, sleepers_wake_before_a_hunter_sees_them) {
    enter(5);
    open<Residency>();
    const Vec2 start = hunt->player().place;
    // Along x, diagonally and along y, as the edge of the view can lie at a different distance in
    // each direction.
    for (Vec2 way : {Vec2(1, 0), direction_of({3, 2}), Vec2(0, 1)}) {
        SCOPED_TRACE(way.y);
        const Vec2 at = start + way * 740.0f;
        hunt->player().teleport(start);
        Creature& creature = wilds->place(make_creature("brute"), at, at);
        run(2.1);
        ASSERT_EQ(awake(), 0u);
        const Sight& eyes = hunt->player().sight;
        // Walks 2 units per step, or 120 per second. The loop ends when the next position would
        // show the creature, so the hunter has last stood just short of seeing it, and by then it
        // must be awake.
        for (float walked = 0; !eyes.around(start + way * walked).contains(at); walked += 2) {
            hunt->player().teleport(start + way * walked);
            run(1.0 / 60);
        }
        ASSERT_EQ(awake(), 1u);
        // Removed, so that the next direction starts without creatures.
        creature.leave();
    }
}

TEST_F(Population, all_sleepers_wake_where_a_hunter_arrives) {
    enter(5);
    open<Residency>();
    const Vec2 start = hunt->player().place, far = hunt->world().resume_point(start + Vec2(1500, 0));
    // All three lie close to the start and so in view on arrival; a single step has to wake them
    // together.
    for (Vec2 aside : {Vec2(40, 0), Vec2(-200, 0), Vec2(0, 150)})
        wilds->place(make_creature("brute"), start + aside, start);
    hunt->player().teleport(far);
    run(2.1);
    ASSERT_EQ(awake(), 0u);
    hunt->player().teleport(start);
    run(1.0 / 60);
    EXPECT_EQ(awake(), 3u);
}

// It still sleeps in view because too many others were awake when the host came.
TEST_F(Population, no_sleeper_appears_before_a_host_beside_whom_a_guest_rises) {
    enter(5);
    open<Residency>();
    // Lets the host's own arrival pass first, since an arrival wakes the sleepers around it, as in
    // the test above.
    run(0.1);
    const Vec2 start = hunt->player().place;
    // Put to sleep by hand, 100 units from the host, where it would not fall asleep by itself.
    wilds->place(make_creature("brute"), start + Vec2(100, 0), start).fall_asleep();
    run(0.1);
    ASSERT_EQ(awake(), 0u);
    // The guest arrives 20 units from the host. This must not count as the arrival that wakes
    // sleepers, or the creature would appear before the host's eyes.
    stage().add(std::make_unique<Hunter>(session)).teleport(start + Vec2(20, 0));
    run(0.1);
    EXPECT_EQ(awake(), 0u);
}

TEST_F(Population, an_elite_returns_once_all_hunters_have_left) {
    enter(10);
    auto& elites = open<EliteReturns>();
    const Vec2 site = hunt->player().place, away = hunt->world().resume_point(site + Vec2(1200, 0));
    const SpawnSpec who{creature_entry("core.creature.gloamfen_stalker"), CreatureKind::stalker,
                        EliteAffix::swift};
    auto place = [&]() -> Creature& { return wilds->place(who.make(), site, site); };
    Creature& elite = place();
    // Registers what to create again and where; the placed creature itself is gone after its
    // death.
    elites.set_home(elite, who);
    kill(elite);
    // A little more than ten minutes, so that only the hunter's presence can still hold the elite
    // back.
    run(601);
    EXPECT_EQ(awake(), 0u);  // the hunter has stayed
    hunt->player().teleport(away);
    run(0.1);
    EXPECT_EQ(awake(), 0u);
    // Leaving is not enough to see it again: at 1200 units nothing is there, and at 550 units it
    // has returned.
    hunt->player().teleport(hunt->world().resume_point(site + Vec2(550, 0)));
    run(0.1);
    ASSERT_EQ(awake(), 1u);
    const auto& back = static_cast<const Creature&>(*stage().creatures.all().front());
    EXPECT_EQ(back.rank(), CreatureRank::elite);
    EXPECT_EQ(back.entry().id, who.species->id);
    // It is a new creature with full health, not the old one revived.
    EXPECT_EQ(back.hp, back.max_hp);
}

TEST_F(Population, an_elite_has_a_name_in_both_languages) {
    enter(10);
    const SpawnSpec who{.species = creature_entry("core.creature.gloamfen_stalker"),
                        .affix = EliteAffix::swift};
    const Vec2 here = hunt->player().place;
    // The tag joins the affix and the species name in capitals, in each language: "SWIFT " and
    // "VELOZ " before the same species.
    const Bilingual met = wilds->place(who.make(), here, here).name_tag;
    const Bilingual species = lang::in_capitals(who.species->name);
    EXPECT_EQ(met.en, "SWIFT " + species.en);
    EXPECT_EQ(met.pt, "VELOZ " + species.pt);
}

TEST_F(Population, a_wave_is_announced_and_marches_in) {
    enter(30);
    session.change().level = 1;
    auto& warlords = open<Warlords>();
    open<Swarms>(warlords);
    std::vector<std::uint64_t> notices;
    auto hears = stage().hear<SwarmNotice>([&](const SwarmNotice& notice) {
        EXPECT_TRUE(notice.key.starts_with("msg_swarm_")) << notice.key;
        notices.push_back(stage().step_count);
    });
    while (notices.empty() && stage().step_count < 151 * 60) run(1.0 / 60);
    // The loop above stops after 151 s at the latest. The first wave may not come before 90 s,
    // which are 5400 steps; one step less is tolerated.
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_GE(notices[0], 90u * 60 - 1);
    run(0.5);
    // A wave at level 1 has four or five members.
    EXPECT_GE(awake(), 4u);
    EXPECT_LE(awake(), 5u);
    const Vec2 hunter = hunt->player().place;
    // A copy, because it is compared with the mark shown three seconds later.
    const std::optional<SwarmFront> front = stage().shown<MapSigns>()->swarm_front;
    ASSERT_TRUE(front);
    EXPECT_GT(glm::distance(front->position, hunter), 24 * tile_size);
    // A positive product means that the front points towards the hunter and not away from it.
    EXPECT_GT(glm::dot(front->direction, hunter - front->position), 0);
    run(3);
    // In 3 s the mark must have come at least 40 units nearer, so it moves with the wave.
    EXPECT_LT(glm::distance(stage().shown<MapSigns>()->swarm_front->position, hunter),
              glm::distance(front->position, hunter) - 40);
    run(17);
    // Once the wave has arrived the mark disappears, and its members are within 250 units of the
    // hunter.
    EXPECT_FALSE(stage().shown<MapSigns>()->swarm_front);
    EXPECT_TRUE(std::ranges::all_of(
        stage().creatures.all(), [&](const Body* body) { return glm::distance(body->place, hunter) < 250; }));
    // Another 80 s without a notice: the next wave leaves a pause of more than 100 s after the
    // first.
    run(80);
    EXPECT_EQ(notices.size(), 1u);
}

TEST_F(Population, no_foe_waits_where_a_hunter_is_revived) {
    enter(30);
    auto& warlords = open<Warlords>();
    open<Swarms>(warlords);
    while (awake() == 0 && stage().step_count < 151 * 60) run(1.0 / 60);
    // Time for the wave to reach the hunter, so that it stands at the place of the fall.
    run(20);
    ASSERT_GT(awake(), 0u);
    const Vec2 here = hunt->player().place, far = hunt->world().resume_point(here + Vec2(900, 0));
    warlords.spawn_roaming_boss(here, 0, stage().rng);
    // Placed beside the hunter, but with its home 900 units away; that is where it has to go after
    // the revival.
    Creature& follower = wilds->place(make_creature("matriarch"), here, far);
    fall();
    // The wave, its boss and the follower are still there while the hunter is down; they go only
    // when it rises.
    EXPECT_GT(awake(), 2u);
    rise();
    EXPECT_EQ(awake(), 1u) << "the wave leaves, with its leader";
    EXPECT_LT(glm::distance(follower.place, far), 10) << "others go home";
    follower.teleport(hunt->player().place);
    // Calls respawn() without fall() and rise(), since this way of coming back must clear the
    // place as well.
    hunt->player().respawn(hunt->player().place);  // after a fall in the lair below
    run(0.1);
    EXPECT_LT(glm::distance(follower.place, far), 10) << "nobody waits at the arch, either";
}

TEST_F(Population, foes_stay_after_a_revival_only_if_another_hunter_fights_them) {
    enter(30);
    auto& warlords = open<Warlords>();
    open<Swarms>(warlords);
    HunterBuild build;
    auto& other = stage().add(std::make_unique<Hunter>(build, HunterRole::guest));
    const Vec2 here = hunt->player().place, far = hunt->world().resume_point(here + Vec2(900, 0));
    struct Case {
        std::string_view other;
        Vec2 at;
        bool strikes, foes_stay;
    };
    // A guest who only stands there, or who strikes from 900 units away, doesn't hold the foes.
    // Only the last case combines being there with striking.
    for (const Case& is :
         {Case{"stands beside them", here, false, false}, Case{"fights elsewhere", far, true, false},
          Case{"fights them", here, true, true}}) {
        // Kept as a ref because the leader may be removed, and then find() returns null. The
        // follower goes home instead, so a plain reference will do for it.
        const auto leader = stage().ref(warlords.spawn_roaming_boss(here, 0, stage().rng));
        Creature& follower = wilds->place(make_creature("matriarch"), here, far);
        other.teleport(is.at);
        // Enough health to outlast the foes; if the guest died, the case would no longer test what
        // it says.
        other.hp = other.max_hp = 1e9f;
        run(2);  // until the hunter can be hurt again
        // Fighting means having dealt damage: the guest is named as the source of a blow of 1.
        if (is.strikes) follower.take_damage({.amount = 1, .source = stage().ref<Body>(other)});
        fall();
        // By now the hunter must have been revived, which the next line makes sure of.
        run(2.1);
        ASSERT_FALSE(hunt->player().dead);
        EXPECT_EQ(stage().find(leader) != nullptr, is.foes_stay) << is.other;
        EXPECT_EQ(glm::distance(follower.place, here) < 200, is.foes_stay) << is.other;
        // Clears the follower for the next case. The leader remains only in the last one.
        follower.leave();
    }
}

TEST_F(Population, waves_attack_all_members_of_a_party) {
    enter(1);
    auto& warlords = open<Warlords>();
    open<Swarms>(warlords);
    HunterBuild build;
    auto& other = stage().add(std::make_unique<Hunter>(build, HunterRole::guest));
    // The two hunters are 1400 units apart, so that the nearer one shows whom a wave has come for.
    other.teleport(hunt->world().resume_point(hunt->player().place + Vec2(1400, 0)));
    std::array<int, 2> waves{};
    for (int seconds = 0; seconds < 3000 && (waves[0] == 0 || waves[1] == 0); ++seconds) {
        run(1);
        // Restored each second, since nobody plays the guest.
        other.hp = other.max_hp = 1e9f;
        if (stage().creatures.all().empty()) continue;
        const Vec2 at = stage().creatures.all().front()->place;
        // The comparison serves as the index: 0 if the creature is nearer to the host, 1 if it is
        // nearer to the guest.
        ++waves[glm::distance(at, other.place) < glm::distance(at, hunt->player().place)];
        for (Creature& creature : stage().creatures) kill(creature);
        // Members that arrive after the first blow are killed as well, or the same wave would be
        // counted twice.
        run(45);
        for (Creature& creature : stage().creatures) kill(creature);
    }
    EXPECT_GT(waves[0], 0);
    EXPECT_GT(waves[1], 0);
}

TEST_F(Population, a_warlord_comes_with_the_sixth_wave_at_the_latest) {
    enter(60);
    auto& warlords = open<Warlords>();
    run(6.1);
    int rolls = 0;
    Rng rng(3);
    for (bool won = false; !won; ++rolls) {
        won = warlords.roll_roaming_boss(0, rng);
        EXPECT_FALSE(warlords.roll_roaming_boss(0, rng));  // only one chance per wave
        // The pause makes the next roll belong to another wave; without it the roll is refused, as
        // the line above shows.
        run(12.1);
        ASSERT_LE(rolls, 6);
    }
    const Creature& warlord = warlords.spawn_roaming_boss(hunt->player().place, 0, rng);
    EXPECT_TRUE(warlord.is_legendary());
    EXPECT_FALSE(warlord.display_name.en.empty());
    for (int i = 0; i < 3; ++i) {
        // Three more waves pass, and none of them may bring a warlord so soon after the last.
        run(12.1);
        EXPECT_FALSE(warlords.roll_roaming_boss(10, rng));  // there is a rest after each
    }
}

// The hunter has agreed to fight the dark army, or what is left of it.
class ArmyTest : public Population {
protected:
    // Starts a battle from the given contracts. They are set before the contract begins, which
    // keeps a remainder: dark_army_remaining = 1 leaves only the general to fight, while the
    // default at level 1 gives an army of 16.
    void meet_army(int level, const Contracts& since = {}) {
        enter(level);
        session.change().contracts = since;
        deeds::begin_army_contract(session);
        open<Swarms>(open<Warlords>());
        auto& drops = stage().open(std::make_unique<Drops>(session, hunt->player(), false));
        open<ArmyBattle>(session, drops);
    }
    std::ptrdiff_t gear() {
        // A rectangle of no size at the hunter's place, grown by 1000 units to each side, covers
        // what the army has dropped.
        const Rect battlefield = Rect{hunt->player().place, {}}.grown(1000);
        return std::ranges::count(stage().show<GroundLoot>().within(battlefield), PickupKind::item,
                                  &Pickup::kind);
    }
};

TEST_F(ArmyTest, fights_until_its_last_soldier_is_dead) {
    meet_army(1);
    SwarmNotice last;
    auto hears = stage().hear<SwarmNotice>([&](const SwarmNotice& notice) { last = notice; });
    GroundLoot& loot = stage().show<GroundLoot>();
    int purses = 0;
    auto drops = stage().hear<Dropped>(
        [&](const Dropped& drop) { purses += loot.find(drop.id)->kind == PickupKind::gold; });
    run(0.3);
    // The army arrives in parts: 3 soldiers at first and 8 after some 10 s, though 16 belong to
    // it.
    EXPECT_EQ(awake(), 3u);
    // While the war lasts, companions must not run into the battle for gold.
    EXPECT_FALSE(loot.available_for_companion({}));
    run(10);
    EXPECT_EQ(awake(), 8u);
    // Kills whoever has arrived, so that the others can follow, until the battle declares itself
    // won. The limit of 60 s keeps a battle that never ends from blocking the test.
    for (int seconds = 0; wilds->at_war && seconds < 60; ++seconds) {
        for (Creature& soldier : stage().creatures) kill(soldier);
        run(1);
    }
    EXPECT_FALSE(wilds->at_war);
    EXPECT_TRUE(loot.available_for_companion({}));  // now companions may fetch gold
    run(2);
    EXPECT_EQ(last.key, "army_victory") << "it is read before others come";
    EXPECT_EQ(last.with, std::vector<TextValue>{16});
    // 16 soldiers give 4 kills and 8 purses, exact numbers rather than averages.
    EXPECT_EQ(session.hunter().kills, 16 / 4) << "only one soldier in four counts";
    EXPECT_EQ(purses, 16 / 2) << "and one in two leaves something";
    EXPECT_EQ(session.hunter().contracts.dark_army_remaining, 0);
}

TEST_F(ArmyTest, has_one_general_who_comes_after_all_others_have_died) {
    meet_army(60, {.dark_army_remaining = 16});
    // A set of ids, so that a general met in several rounds counts once but a second one would be
    // noticed.
    std::set<BodyId> generals;
    for (int seconds = 0; wilds->at_war && seconds < 60; ++seconds) {
        run(1);
        for (Creature& one : stage().creatures) {
            if (one.placed_as.warlord) {
                generals.insert(one.id());
                // 15 of the 16 must have died before the general may come.
                EXPECT_EQ(session.hunter().contracts.dark_army_remaining, 1);
            }
            kill(one);
        }
    }
    EXPECT_FALSE(wilds->at_war);
    EXPECT_EQ(generals.size(), 1u);
    // The victory enters the annals as one finished quest.
    EXPECT_EQ(
        session.hunter().hunt_annals.counts.at(AnnalsEvent::quest).at(std::string(contracts::dark_army)), 1);
}

TEST_F(ArmyTest, does_not_replace_a_general_who_has_vanished_for_a_moment) {
    meet_army(60, {.dark_army_remaining = 1});
    run(0.5);
    (*stage().creatures.begin()).veiled = true;
    // While it is veiled, the general must still count as present; otherwise a second one would be
    // sent in this second.
    run(1);
    EXPECT_EQ(std::ranges::count_if(
                  stage().creatures.all(),
                  [](const Body* one) { return static_cast<const Creature*>(one)->placed_as.warlord; }),
              1);
}

TEST_F(ArmyTest, leaves_a_piece_of_gear_for_each_400_soldiers) {
    meet_army(1);
    // Wins a battle of which only the general is left and returns how many pieces of gear it
    // added. The size of the whole army, not the number of those killed here, decides the reward.
    auto win_against = [&](int soldiers) {
        session.change().contracts = {.dark_army_remaining = 1, .dark_army_called = soldiers};
        // The previous victory has ended the war, so it is declared again for each round.
        wilds->at_war = true;
        run(0.7);
        const auto before = gear();
        (*stage().creatures.begin()).be_captured();  // so that it leaves nothing of its own
        // A capture also has to end the battle, as a death would.
        EXPECT_FALSE(wilds->at_war);
        return gear() - before;
    };
    // 2000 / 400 = 5 pieces, without any chance in it.
    EXPECT_EQ(win_against(2000), 5);
    std::ptrdiff_t pieces = 0;
    // 200 soldiers are worth half a piece, which has to be decided by chance: 40 * 0.5 = 20 on
    // average. The wide bounds leave room for an unlucky series but exclude none at all as well as
    // one for each battle.
    for (int i = 0; i < 40; ++i) pieces += win_against(200);
    EXPECT_GT(pieces, 5) << "20 are expected";
    EXPECT_LT(pieces, 35);
}

TEST_F(ArmyTest, continues_after_the_hunter_was_defeated) {
    meet_army(1);
    std::vector<std::string> told;
    auto hears = stage().hear<FieldHint>([&](const FieldHint& hint) { told.push_back(hint.key); });
    run(3);
    kill(*stage().creatures.begin());
    fall();
    // The fall interrupts the war at once, though soldiers are still standing around.
    EXPECT_FALSE(wilds->at_war);
    kill(*stage().creatures.begin());  // by a burn, for example
    rise();
    EXPECT_EQ(std::ranges::count(told, "army_withdraws"), 1);
    // 16 less the one killed in the fight and the one killed after the fall: soldiers count even
    // when the war is interrupted.
    EXPECT_EQ(session.hunter().contracts.dark_army_remaining, 14);
    run(5);
    // The rest doesn't return by itself soon after the revival; it stays owed in the contract.
    EXPECT_EQ(awake(), 0u);
}

TEST_F(ArmyTest, soldiers_catch_up_with_a_distant_hunter) {
    meet_army(1);
    run(10);
    // All who have arrived by now; none may be lost or added while they follow.
    const std::size_t all = awake();
    Hunter& hunter = hunt->player();
    hunter.teleport(hunt->world().resume_point(hunter.place + Vec2(30 * tile_size, 0)));
    run(20);
    EXPECT_EQ(awake(), all);
    for (const Creature& soldier : stage().creatures)
        EXPECT_LT(glm::distance(soldier.place, hunter.place), 8 * tile_size);
}

TEST_F(ArmyTest, soldiers_who_cannot_reach_the_hunter_are_moved) {
    meet_army(1, {.dark_army_remaining = 1});
    run(1);
    ASSERT_EQ(awake(), 1u);
    Creature& last = *stage().creatures.begin();
    // It can't walk at all, so only being moved can bring it from 25 tiles to less than 15.
    last.numbers.move_speed = 0;
    last.teleport(hunt->player().place + Vec2(25 * tile_size, 0));
    run(10);
    EXPECT_LT(glm::distance(last.place, hunt->player().place), 15 * tile_size);
}

TEST_F(Population, great_ones_always_appear_and_keep_their_distance) {
    enter(1);
    auto& bosses = open<FrontierBosses>();
    Rng rng(1);
    std::vector<Vec2> places;
    // Tries random tiles up to 90 from the origin until three bosses are placed; many attempts
    // fail because the ground is unsuitable or another boss is too close.
    for (int i = 0; i < 4000 && places.size() < 3; ++i) {
        const Vec2 at = tile_center({rng.range(-90, 90), rng.range(-90, 90)});
        if (!wilds->frontier_ground(at)) continue;
        hunt->player().teleport(at);
        const std::size_t before = awake();
        const bool came = bosses.try_frontier_boss(at, rng);
        // The bool adds 1 or 0: a refusal must leave nothing behind, and a success exactly one
        // creature.
        EXPECT_EQ(awake(), before + came);
        if (!came) continue;
        // Keeps the great ones at least 24 tiles apart, compared with all those placed before.
        for (Vec2 other : places) EXPECT_GE(glm::distance(at, other), 24 * tile_size);
        EXPECT_GE(glm::distance(at, hunt->world().spawn_point()), Wilds::safe_radius);
        places.push_back(at);
    }
    EXPECT_EQ(places.size(), 3u);
    for (const Creature& boss : stage().creatures) {
        EXPECT_TRUE(boss.placed_as.frontier_boss);
        EXPECT_GE(boss.rank(), CreatureRank::boss);
        EXPECT_TRUE(boss.entry().id.starts_with("gen.creature.frontier_"));
        EXPECT_FALSE(boss.entry().name.pt.empty() || boss.display_name.pt.empty());
    }
}

TEST_F(Population, a_legend_that_drops_more_of_a_begun_set_waits_near_the_start) {
    enter(60);
    Rng rng(1);
    std::set<Species> others;
    // Without a begun set the choice varies: 20 draws must give more than five different species.
    for (int i = 0; i < 20; ++i) others.insert(legend_in_waiting(*wilds, rng));
    EXPECT_GT(others.size(), 5u);
    // Once pieces of a set lie in the stash, a single draw must find the legend whose regional
    // loot continues it.
    session.change().items.stash = {items::make_fixed_gear("core.item.oven_door", "", 60),
                                    items::make_fixed_gear("core.item.last_loaf_peel", "", 60),
                                    items::make_fixed_gear("core.item.letter_opener", "", 60)};
    EXPECT_EQ(legend_in_waiting(*wilds, rng)->regional_loot->id, "core.item.crust_that_never_cools");
}

TEST_F(Population, a_great_one_that_loses_half_its_health_at_once_recovers_once) {
    enter(1);
    struct Case {
        std::string_view who;
        int level;
        float after_s;  // since it was first hit
        float left;     // as a share of its health, after the next hit
    };
    // In the last column 0.4 means no recovery. 1.4 is the remaining 0.4 plus the whole health
    // once more, which goes beyond max_hp. Level 59 is too low, and 25 s after the first hit the
    // loss no longer counts as sudden.
    for (const Case& c : {Case{"hag", 59, 1, 0.4f},
                          {"hag", 60, 1, 1.4f},
                          {"pale_concord", 60, 1, 1.4f},
                          {"hag", 60, 25, 0.4f}}) {
        SCOPED_TRACE(fmt::format("{}, level {}, after {} s", c.who, c.level, c.after_s));
        auto great_one = make_creature(c.who);
        // Set before placing, because health and strength are settled when the creature is placed.
        great_one->spawn_level_override = c.level;
        Creature& boss = wilds->place(std::move(great_one), {0, 0}, {0, 0});
        const float whole = boss.max_hp;
        auto wait = [&](float seconds) {
            // Steps the stage alone, without the rest of the hunt.
            for (float s = 0; s < seconds; s += Body::step_s) stage().step();
        };
        // This first loss starts the clock; the fall from 0.9 to 0.4 below is the half lost at
        // once.
        boss.hp = 0.9f * whole;
        wait(c.after_s);
        boss.hp = 0.4f * whole;
        wait(0.3f);
        EXPECT_NEAR(boss.hp, c.left * whole, 0.01f * whole);
        // An even greater loss than before, but the one recovery is spent.
        boss.hp = 0.1f * whole;
        wait(0.3f);
        EXPECT_NEAR(boss.hp, 0.1f * whole, 0.01f * whole) << "and never a third one";
        boss.leave();
    }
}

TEST_F(Population, each_of_a_pair_recovers_once_and_answers_the_death_of_the_other) {
    // Both orders are tried, because the recovery and the answer to the partner's death both
    // change the same creature.
    for (const bool recovers_first : {true, false}) {
        SCOPED_TRACE(recovers_first ? "it recovers first" : "the other dies first");
        enter(60);
        std::vector<std::string> cries;
        auto heard = stage().hear<FloatingText>([&](const FloatingText& text) {
            if (text.key == "msg_second_breath" || text.key == "msg_vengeance") cries.push_back(text.key);
        });
        auto place = [&](std::string_view who) -> Creature& {
            auto made = make_creature(who);
            made->spawn_level_override = 60;
            return wilds->place(std::move(made), {0, 0}, {0, 0});
        };
        Creature &pyre = place("pyre"), &colossus = place("colossus");
        pyre.pair_with(colossus);
        // Taken before the partner dies: the added strength must not carry over to what a capture
        // yields.
        const CaptureProfile before = pyre.capture_profile();
        const float damage = pyre.numbers.damage;
        // The full health is stored when the lambda is made, so a later change can't shift the
        // expected value.
        auto lose_half = [&, whole = pyre.max_hp] {
            pyre.hp = 0.4f * whole;
            run(0.1);
            EXPECT_EQ(pyre.hp, whole);
        };
        if (recovers_first) lose_half();
        kill(colossus);
        if (!recovers_first) lose_half();
        // One recovery and one cry of vengeance, in whichever order they came.
        EXPECT_EQ(cries.size(), 2u);
        EXPECT_EQ(std::ranges::count(cries, "msg_vengeance"), 1);
        // A bonus applied twice would give 1.2 * 1.2 = 1.44.
        EXPECT_FLOAT_EQ(pyre.numbers.damage, 1.2f * damage) << "stronger only once";
        EXPECT_FLOAT_EQ(pyre.capture_profile().base_damage, before.base_damage);
        EXPECT_FLOAT_EQ(pyre.capture_profile().base_speed, before.base_speed);
        EXPECT_FLOAT_EQ(pyre.capture_profile().base_hp, before.base_hp);
    }
}

TEST_F(Population, great_ones_are_strengthened_at_high_levels) {
    enter(1);
    // Makes two of a kind at the same level, adds one directly to the stage and places the other
    // through the wilds. The quotients of health and damage show what placing has added; 1 means
    // nothing.
    auto times_its_own = [&](std::string_view who, int level) {
        auto plain = make_creature(who), placed = make_creature(who);
        plain->spawn_level_override = placed->spawn_level_override = level;
        const Creature& own = stage().add(std::move(plain));
        const Creature& met = wilds->place(std::move(placed), {0, 0}, {0, 0});
        return Vec2(met.hp / own.hp, met.numbers.damage / own.numbers.damage);
    };
    for (const char* who : {"hag", "half_past_noon", "pale_concord"}) {
        SCOPED_TRACE(who);
        EXPECT_EQ(times_its_own(who, 20), Vec2(1));
        const Vec2 at_sixty = times_its_own(who, 60), at_cap = times_its_own(who, 100);
        EXPECT_TRUE(glm::all(glm::greaterThan(at_sixty, Vec2(1.2f))));
        // The bonus to health keeps growing after level 60: at 100 it must be more than 1.5 times
        // as large.
        EXPECT_GT(at_cap.x, 1.5f * at_sixty.x) << "weapons still become better then";
    }
    EXPECT_EQ(times_its_own("brute", 100), Vec2(1)) << "ordinary creatures aren't strengthened";
}

TEST_F(Population, only_legends_drop_more_gold_at_high_levels) {
    enter(1);
    // Returns the most gold a creature of this level can drop once it has been placed.
    auto purse = [&](std::string_view who, int level) {
        auto creature = make_creature(who);
        creature->spawn_level_override = level;
        return wilds->place(std::move(creature), {0, 0}, {0, 0}).loot.gold_max;
    };
    for (const char* who : {"brute", "hag", "matriarch"}) {
        SCOPED_TRACE(who);
        EXPECT_LT(purse(who, 1), purse(who, 20));
        // Gold rises up to level 20 and may not rise between there and 100, unlike that of the
        // legend below.
        EXPECT_LE(purse(who, 60), purse(who, 20));
        EXPECT_LE(purse(who, 100), purse(who, 60));
    }
    EXPECT_GT(purse("half_past_noon", 100), purse("half_past_noon", 20));
}

// Each kind has its own class, also without a species.
TEST(SpawnSpec, creates_the_class_of_its_kind) {
    // The species is left out on purpose, so the leap can only come from the kind, and the rank
    // from the affix.
    const auto lunger = SpawnSpec{.kind = CreatureKind::lunger, .affix = EliteAffix::swift}.make();
    ASSERT_EQ(lunger->skills().size(), 1u);
    EXPECT_TRUE(lunger->skills()[0].leap);
    EXPECT_EQ(lunger->rank(), CreatureRank::elite);
}

TEST(DungeonActors, have_the_rank_and_place_of_their_entry) {
    Stage stage;
    auto place = [&](std::string_view archetype, CreatureRank rank, std::string_view lair) -> Creature& {
        // The species is invented and its id belongs to no known creature; what is found below
        // follows from archetype, rank and lair.
        DungeonActor actor{.species = {}, .rank = rank};
        actor.species.id = "core.creature.somebody";
        actor.species.name.en = "Somebody";
        actor.species.archetype = archetype;
        return spawn_dungeon_actor(stage, actor, {40, 50}, lair);
    };
    const Creature& stalker = place("stalker", CreatureRank::elite, "core.lair.fen");
    EXPECT_EQ(stalker.entry().bundle, "gloamfen_stalker");
    EXPECT_EQ(stalker.rank(), CreatureRank::elite);
    // The place doubles as the anchor, so the actor belongs where it was put.
    EXPECT_EQ(stalker.pack_anchor, Vec2(40, 50));
    EXPECT_EQ(place("dragon", CreatureRank::boss, "core.lair.fen").display_name.en, "Somebody");
    const Creature& queen = place("hag", CreatureRank::legendary, "core.lair.tomb");
    EXPECT_EQ(queen.entry().bundle, "nequia");
    EXPECT_EQ(queen.rank(), CreatureRank::legendary);
    // The same archetype and rank in another lair: only the tomb turns her into this particular
    // queen.
    EXPECT_NE(place("hag", CreatureRank::legendary, "core.lair.fen").entry().bundle, "nequia");
}

}
}
