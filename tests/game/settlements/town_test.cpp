#include "game/career/contracts.hpp"
#include "game/encounters/elemental_terrain.hpp"
#include "game/encounters/masons.hpp"
#include "game/settlements/daily_round.hpp"
#include "game/settlements/hunt_refuge.hpp"
#include "game/settlements/talk.hpp"
#include "game/settlements/watch_town.hpp"
#include "tests/game/encounters/in_the_land.hpp"

#include <set>

namespace qf {
namespace {

constexpr std::string_view marn = "core.inhabitant.marn", hild = "core.inhabitant.hild";

// A hunter in the generated watch town, or in the first refuge.
class TownTest : public InTheLand {
protected:
    void arrive(Vec2i chunk, std::uint32_t seed = 5) {
        world.load_chunks(*GeneratedWorld(seed).window(chunk, chunk));
        const bool town = chunk != Vec2i{0, 0};
        people = &stage.open(std::make_unique<SettlementRoster>(
            session, world, town ? SettlementRoster::watch_town : SettlementRoster::first_refuge));
        if (town) watch = &stage.open(std::make_unique<WatchTown>(session, *hunter, world, *people));
        hunter->teleport(town ? world.town_site()->site() + Vec2(0, 40)
                              : *HuntRefuge(world).site_at({0, 0}) + Vec2(0, 4));
        stage.step();
        ASSERT_TRUE(people->town());
    }
    void run(float seconds) {
        for (float s = 0; s < seconds; s += Body::step_s) stage.step();
    }
    template <class Done>
    float run_until(const Done& done, float patience_s) {
        float seconds = 0;
        for (; !done() && seconds < patience_s; seconds += Body::step_s) stage.step();
        return seconds;
    }
    void strike(Body& body, float damage) {
        body.take_damage({.amount = damage, .source = stage.ref<Body>(*hunter)});
    }
    Creature& add_sleeping_beast() {
        Creature& beast = stage.add(std::make_unique<Creature>());
        beast.teleport(hunter->place + Vec2(0, 160));
        return beast;
    }
    // Talks to a resident: stands beside them and presses the key for offers.
    std::optional<TalkBegun> talk_to(std::string_view resident) {
        std::optional<TalkBegun> talk;
        const Connection hears = stage.hear<TalkBegun>([&](const TalkBegun& told) { talk = told; });
        hunter->teleport(people->actor(resident)->place + Vec2(0, 2));
        stage.step();
        hunter->intent.press(Act::accept);
        stage.step();
        return talk;
    }
    Raider* raider() {
        for (Creature& creature : stage.creatures)
            if (auto* found = dynamic_cast<Raider*>(&creature)) return found;
        return nullptr;
    }
    const HousePlan& house(HouseKind kind) const {
        const auto& houses = world.chunk(chunk_of(people->town()->middle))->houses;
        return *std::ranges::find(houses, kind, [](const HousePlan& one) { return one.front.kind; });
    }
    WatchTownLaw law() const { return frontier::watch_town_record(session.hunter().frontier, 5); }

    SettlementRoster* people = nullptr;
    WatchTown* watch = nullptr;
};

TEST(DailyRound, travellers_are_in_one_settlement_at_a_time) {
    const Resident& tessa = *settlement_graph().resident("core.inhabitant.tessa");
    for (auto [second, at_watch, at_trail] :
         {std::tuple(10.0, true, false), {75.0, false, false}, {81.0, false, true}, {161.0, true, false}}) {
        const std::optional<int> leg = daily_round::leg_at(second);
        EXPECT_EQ(!daily_round::stops(tessa, "core.settlement.watch", leg).empty(), at_watch) << second;
        EXPECT_EQ(!daily_round::stops(tessa, "core.settlement.trail", leg).empty(), at_trail) << second;
    }
}

TEST_F(TownTest, residents_reach_their_places_in_every_world) {
    for (std::uint32_t seed : {1u, 5u, 42u})
        for (Vec2i chunk : {Vec2i{1, -1}, Vec2i{0, 0}}) {
            World ground;
            Stage scene(ground);
            ground.load_chunks(*GeneratedWorld(seed).window(chunk, chunk));
            const bool town = chunk != Vec2i{0, 0};
            auto& roster = scene.open(std::make_unique<SettlementRoster>(
                session, ground, town ? SettlementRoster::watch_town : SettlementRoster::first_refuge));
            scene.step();
            if (!roster.town()) continue;  // not every world has that refuge
            auto& visitor = scene.add(std::make_unique<Hunter>(session));
            visitor.teleport(roster.town()->middle + Vec2(0, 200));
            std::map<std::string, std::set<std::string>> seen;
            for (int i = 0; i < 70 * 60; ++i) {
                scene.step();
                for (const Body* body : scene.bodies.all())
                    if (auto* actor = dynamic_cast<const TownActor*>(body))
                        seen[actor->id_in_graph].insert(actor->standing_at);
            }
            EXPECT_GE(seen.size(), 3);
            for (const auto& [who, places] : seen) EXPECT_GE(places.size(), 2) << who << " in world " << seed;
        }
}

TEST_F(TownTest, only_residents_without_worries_teach) {
    arrive({0, 0});
    const std::optional<TalkBegun> first = talk_to(marn);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->resident, marn);
    EXPECT_FALSE(first->wounded);
    const std::size_t learned = session.hunter().frontier.settlement_knowledge.size();
    EXPECT_GT(learned, 0);

    int ended = 0;
    const Connection hears = stage.hear<TalkEnded>([&](const TalkEnded&) { ++ended; });
    run(5);
    EXPECT_EQ(ended, 0) << "the resident waits during a conversation";
    const Vec2 stood = people->actor(marn)->place;
    hunter->teleport(stood + Vec2(0, 60));
    run(0.1f);
    EXPECT_EQ(ended, 1);

    const std::string friend_of_hers = people->actor(marn)->who.relationships.front().to;
    frontier::record_settlement_injury(session.edit().frontier, {5, people->town()->site, friend_of_hers});
    EXPECT_EQ(talk_to(marn)->worried_for, friend_of_hers);
    EXPECT_EQ(session.hunter().frontier.settlement_knowledge.size(), learned);
}

TEST_F(TownTest, residents_on_a_shared_bench_can_be_spoken_to_separately) {
    constexpr std::string_view eron = "core.inhabitant.eron", pip = "core.inhabitant.pip";
    arrive({0, 0});
    const Vec2 apart = people->actor(eron)->place - people->actor(pip)->place;
    EXPECT_GT(glm::length(apart), 10);
    people->actor(pip)->teleport(people->actor(eron)->place);
    hunter->teleport(people->actor(pip)->place);
    stage.step();
    std::string spoken;
    const Connection hears = stage.hear<TalkBegun>([&](const TalkBegun& told) { spoken = told.resident; });
    hunter->intent.offer = "settlement_speak|Pip";
    hunter->intent.press(Act::accept);
    stage.step();
    EXPECT_EQ(spoken, pip);
}

TEST_F(TownTest, residents_do_not_talk_through_walls) {
    arrive({0, 0});
    const HousePlan& lodge = house(HouseKind::trail_lodge);
    TownActor& passes = *people->actor(marn);
    const Vec2 before_door(lodge.door.center().x, lodge.bounds.end().y + 8);
    for (const auto& [place, offers] : {std::pair(lodge.floor_area.center(), 0u), {before_door, 1u}}) {
        passes.teleport(before_door);
        hunter->teleport(place);
        stage.step();
        EXPECT_EQ(std::ranges::count_if(stage.offers_to(*hunter),
                                        [&](const Offer* offer) { return offer->at == passes.place; }),
                  offers);
    }
}

TEST_F(TownTest, the_tracker_pays_once_for_the_merchants_bounty) {
    arrive({1, -1});
    const int stones = session.hunter().stones;
    EXPECT_EQ(talk_to(SettlementRoster::tracker)->receipt, "town_cargo");
    session.edit().frontier.marches_delivered = true;
    EXPECT_EQ(talk_to(SettlementRoster::tracker)->receipt, "town_mark");
    contracts::record_myth_boss(session.edit(), contract_table().merchant_bounty.target, 1);
    Hunter* own = std::exchange(hunter, &stage.add(std::make_unique<Hunter>(session, HunterRole::guest)));
    EXPECT_EQ(talk_to(SettlementRoster::tracker)->receipt, "") << "guests can't collect it";
    hunter = own;
    EXPECT_EQ(talk_to(SettlementRoster::tracker)->receipt, "town_paid");
    EXPECT_EQ(session.hunter().stones, stones + contract_table().merchant_bounty.stones);
    EXPECT_EQ(talk_to(SettlementRoster::tracker)->receipt, "town_closed");
}

TEST_F(TownTest, attacking_a_resident_leads_to_an_arrest) {
    arrive({1, -1});
    TownActor& struck = *people->actor(hild);
    strike(struck, 500);
    EXPECT_EQ(struck.hp, 1);
    EXPECT_TRUE(law().wanted);
    EXPECT_TRUE(frontier::settlement_injured(session.hunter().frontier, {5, "watch", hild}));
    EXPECT_FALSE(frontier::settlement_injured(session.hunter().frontier, {6, "watch", hild}));
    run(0.1f);
    EXPECT_TRUE(people->silent);
    EXPECT_EQ(stage.creatures.all().size(), 2);

    EXPECT_LT(run_until([&] { return watch->in_custody(); }, 10), 10);
    EXPECT_EQ(hunter->hp, hunter->max_hp) << "they seize, and don't wound";
    EXPECT_TRUE(hunter->is_held());
    EXPECT_TRUE(world.is_walkable(hunter->place));
    EXPECT_EQ(law(), (WatchTownLaw{.wanted = false, .arrests = 1}));
    EXPECT_NEAR(run_until([&] { return !watch->in_custody(); }, 10), WatchTown::custody_s, 0.1f);
    run(0.1f);
    EXPECT_FALSE(hunter->is_held());
    EXPECT_FALSE(people->silent);
    run(8);
    for (const Creature& guard : stage.creatures)
        EXPECT_LT(glm::distance(guard.place, guard.pack_anchor), 5) << "back at their post";
    EXPECT_EQ(law().arrests, 1);
}

TEST_F(TownTest, killing_the_guards_does_not_prevent_an_arrest) {
    session.edit().frontier.watch_town_law[5].arrests = 1;  // so that the guards are posted
    arrive({1, -1});
    run(0.1f);
    ASSERT_EQ(stage.creatures.all().size(), 2);
    for (Creature& guard : stage.creatures) strike(guard, 1e6f);
    EXPECT_TRUE(law().wanted);
    EXPECT_LT(run_until([&] { return watch->in_custody(); }, 10), 10);
}

TEST_F(TownTest, attacks_inside_a_house_hit_nobody_outside) {
    arrive({1, -1});
    const HousePlan& inn = house(HouseKind::wayhouse);
    const float ground = inn.floor_area.center().y;
    const Vec2 by_its_wall(inn.floor_area.end().x - 2, ground), outside(inn.bounds.end().x + 4, ground);
    TownActor& passes = *people->actor(hild);
    for (const auto& [from, injured] : {std::pair(by_its_wall, false), {outside + Vec2(0, 14), true}}) {
        passes.teleport(outside);
        hunter->teleport(from);
        stage.step();
        EXPECT_EQ(hunter->arc_hit({.direction = glm::normalize(outside - from), .reach = 60}), injured);
        EXPECT_EQ(passes.injured(), injured);
        EXPECT_EQ(law().wanted, injured);
    }
}

TEST_F(TownTest, guards_arrest_hunters_indoors_only_through_the_door) {
    arrive({1, -1});
    const Rect& floor = house(HouseKind::wayhouse).floor_area;
    const Vec2 hides_at(floor.end().x - 4, floor.center().y);
    strike(*people->actor(hild), 1);
    hunter->teleport(hides_at);
    EXPECT_LT(run_until([&] { return watch->in_custody(); }, 10), 10);
    EXPECT_TRUE(std::ranges::any_of(stage.creatures.all(), [&](const Body* guard) {
        return glm::distance(guard->place, hides_at) < 45 && world.air_path_clear(guard->place, hides_at);
    }));
    run(0.5f);
    for (const Creature& guard : stage.creatures) EXPECT_EQ(guard.place, guard.pack_anchor);
}

TEST_F(TownTest, a_revived_hunter_is_not_arrested_at_once) {
    arrive({1, -1});
    strike(*people->actor(hild), 1);
    run(0.1f);
    hunter->respawn((*stage.creatures.begin()).place + Vec2(10, 0));
    EXPECT_GE(run_until([&] { return watch->in_custody(); }, 10), 2);
    EXPECT_TRUE(watch->in_custody());
}

TEST_F(TownTest, guards_leave_with_the_unloaded_ground_and_return_wounded) {
    arrive({1, -1});
    strike(*people->actor(hild), 10);
    run(0.1f);
    Creature& guard = *stage.creatures.begin();
    guard.take_damage({.amount = 5, .source = stage.ref<Body>(guard)});  // not a hunter's blow
    world.remove({1, -1});
    run_until([&] { return !people->town(); }, 1);
    EXPECT_EQ(stage.creatures.all().size(), 0);
    EXPECT_EQ(stage.bodies.all().size(), 1) << "the hunter";

    world.load_chunks(*GeneratedWorld(5).window({1, -1}, {1, -1}));
    run(1);
    EXPECT_EQ(stage.creatures.all().size(), 2);
    const Creature& back = *stage.creatures.begin();
    EXPECT_LT(back.hp, back.max_hp) << "still wounded";
    EXPECT_TRUE(people->actor(hild)->injured());
}

TEST_F(TownTest, a_raider_comes_for_the_tracker_and_the_town_fights_it) {
    arrive({1, -1});
    struct Deaths : Encounter {
        void creature_died(Creature&, const Hit&) override { ++count; }
        int count = 0;
    };
    const Deaths& deaths = stage.open(std::make_unique<Deaths>());
    hunter->teleport(people->town()->middle - Vec2(0, 250));
    EXPECT_NEAR(run_until([&] { return raider(); }, 20), WatchTown::first_raid_s, 0.2f);
    ASSERT_TRUE(raider());
    const TownActor& tracker = *people->actor(SettlementRoster::tracker);
    EXPECT_LT(run_until([&] { return tracker.injured(); }, WatchTown::raid_lasts_s), 15);
    EXPECT_LT(run_until([&] { return !raider() || raider()->hp < raider()->max_hp; }, 22), 22)
        << "the guards strike it";
    strike(*people->actor(SettlementRoster::tracker), 1);
    EXPECT_FALSE(law().wanted);
    EXPECT_TRUE(session.hunter().frontier.settlement_injuries.empty())
        << "by the next hunt all of that has healed";
    EXPECT_LT(run_until([&] { return !raider(); }, WatchTown::raid_lasts_s), WatchTown::raid_lasts_s);
    run(1);
    EXPECT_EQ(deaths.count, 0) << "there is no reward for it";
    for (const Creature& guard : stage.creatures) EXPECT_FALSE(guard.target_override);

    std::map<const TownActor*, std::string> fled;
    for (const Body* body : stage.bodies.all())
        if (auto* actor = dynamic_cast<const TownActor*>(body);
            actor && !actor->injured() && !actor->who.travels())
            fled[actor] = actor->standing_at;
    EXPECT_EQ(fled.size(), 3) << "all but its prey ran away";
    run_until(
        [&] {
            return std::erase_if(fled, [](auto& one) { return one.first->standing_at != one.second; }),
                   fled.empty();
        },
        60);
    for (const auto& [actor, _] : fled) ADD_FAILURE() << actor->id_in_graph << " didn't find the way back";
}

TEST_F(TownTest, stray_hits_during_a_raid_are_forgiven) {
    arrive({1, -1});
    run_until([&] { return raider(); }, 20);
    ASSERT_TRUE(raider());
    strike(*raider(), 1e6f);
    for (float after : {0.0f, 1.0f}) {
        run(after);
        strike(*people->actor(hild), 1);
        EXPECT_FALSE(law().wanted) << after;
    }
    run(StrayBlows::forgiven_s);
    strike(*people->actor(hild), 1);
    EXPECT_TRUE(law().wanted);
}

TEST_F(TownTest, hunters_who_fight_a_beast_beside_people_hurt_them_by_accident) {
    session.edit().frontier.watch_town_law[5].arrests = 1;  // so that the guards are posted
    for (Vec2i chunk : {Vec2i{0, 0}, Vec2i{1, -1}}) {
        arrive(chunk);
        run(0.1f);
        std::vector<Body*> struck;
        for (Body* body : stage.bodies.all())
            if (body != hunter && glm::distance(body->place, people->town()->middle) < 200)
                struck.push_back(body);
        EXPECT_GE(struck.size(), 3);
        const auto strike_all = [&] {
            for (Body* body : struck) strike(*body, 1);
        };
        Creature& beast = add_sleeping_beast();
        hunter->intent.aim = beast.place;
        strike_all();
        beast.give_chase();
        run(0.1f);
        hunter->intent.aim = hunter->place;
        strike_all();
        beast.leave();
        run(1);
        strike_all();
        EXPECT_TRUE(session.hunter().frontier.settlement_injuries.empty());
        EXPECT_FALSE(law().wanted);
        EXPECT_TRUE(std::ranges::none_of(struck, &Body::is_threat)) << "companions leave them alone";
        run(StrayBlows::forgiven_s);
    }
    people->actor(hild)->take_damage({.amount = 1});
    EXPECT_FALSE(law().wanted) << "by ground that burns after whatever lit it has died";
    add_sleeping_beast();
    run(0.1f);
    strike(*people->actor(hild), 1);
    EXPECT_TRUE(law().wanted) << "a beast that sleeps is no excuse";
}

TEST_F(TownTest, the_last_crater_of_a_fight_burns_people_by_accident) {
    arrive({1, -1});
    stage.open(std::make_unique<ElementalTerrain>(world, ElementalTerrain::Sky::open));
    Creature& beast = add_sleeping_beast();
    beast.give_chase();
    run(0.1f);
    beast.leave();
    run(1.4f);  // the slowest spell is still falling
    const TownActor& burnt = *people->actor(hild);
    const Vec2 at = burnt.place;
    stage.terrain_touched({"meteor", {&at, 1}, 70, 500, Vec2(1, 0), stage.ref<Body>(*hunter)});
    run(MeteorFire::lasts_s);
    EXPECT_TRUE(burnt.injured());
    EXPECT_TRUE(session.hunter().frontier.settlement_injuries.empty());
    EXPECT_FALSE(law().wanted);
}

TEST_F(TownTest, the_town_fights_its_raider_until_it_is_gone) {
    arrive({1, -1}, 1);
    hunter->teleport(people->town()->middle - Vec2(0, 250));
    run_until([&] { return raider(); }, 20);
    ASSERT_TRUE(raider());
    run(0.1f);
    const auto is_fought = [&] {
        return std::ranges::any_of(stage.creatures.all(), [&](const Body* body) {
            const auto* guard = dynamic_cast<const TownGuard*>(body);
            return guard && stage.find(guard->target_override) == raider();
        });
    };
    run_until([&] { return !raider() || !is_fought(); }, WatchTown::raid_lasts_s);
    EXPECT_FALSE(raider());
}

TEST_F(TownTest, residents_rebuild_houses_unless_all_are_injured) {
    arrive({0, 0});
    Masons& masons = stage.open(std::make_unique<Masons>(session, world));
    masons.ask_in(*people);
    const Vec2i key = house(HouseKind::trail_lodge).key;
    world.apply_house_ruin(key);
    const std::size_t before = stage.bodies.all().size();
    run(20);
    const double work = world.ruined_houses().at(key);
    EXPECT_GT(work, 5);
    EXPECT_EQ(stage.bodies.all().size(), before) << "the builder is a resident";
    for (const Body* body : stage.bodies.all())
        if (auto* actor = dynamic_cast<const TownActor*>(body)) strike(const_cast<TownActor&>(*actor), 10);
    run(5);
    EXPECT_NEAR(world.ruined_houses().at(key), work, 0.1);
}

TEST_F(TownTest, a_rebuilt_house_traps_nobody) {
    arrive({0, 0});
    stage.open(std::make_unique<Masons>(session, world)).ask_in(*people);
    const HousePlan lodge = house(HouseKind::trail_lodge);
    world.apply_house_ruin(lodge.key, World::rebuild_s - 1);
    TownActor& passes = *people->actor("core.inhabitant.sefa");
    const auto stands = [&] { return world.ruined_houses().empty(); };
    run_until(
        [&] {
            if (!stands()) passes.teleport(lodge.front.place - Vec2(0, 12));
            return stands();
        },
        60);
    ASSERT_TRUE(stands());
    run(1);
    EXPECT_FALSE(lodge.contains(passes.place));
}

TEST_F(TownTest, friends_in_other_settlements_hear_of_injuries) {
    constexpr std::string_view pip = "core.inhabitant.pip";
    arrive({1, -1});
    frontier::record_settlement_injury(session.edit().frontier,
                                       {5, HuntRefuge(world).primary_site_id(), pip});
    EXPECT_EQ(talk_to(SettlementRoster::tracker)->worried_for, pip);
}

}
}
