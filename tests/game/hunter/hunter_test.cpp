#include "game/hunter/hunter.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter_sheet.hpp"
#include "game/skills/class_tree.hpp"
#include "game/world/world.hpp"
#include "tests/game/combat/dummy.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

class HunterTest : public testing::Test {
protected:
    Hunter& hunter_of(std::string_view class_name, HunterRole role = HunterRole::local) {
        HunterBuild::Values& values = build.change();
        values.class_id = "core.class." + std::string(class_name);
        values.level = 10;
        values.learned_nodes.assign(class_tree(values.class_id).starter_loadout().begin(),
                                    class_tree(values.class_id).starter_loadout().end());
        values.skill_loadout = values.learned_nodes;
        hunter = &stage.add(std::make_unique<Hunter>(build, role));
        hunter->stats.crit_chance = 0;
        return *hunter;
    }
    Dummy& dummy(Vec2 at) { return stage.add(std::make_unique<Dummy>(at)); }
    void steps(int count) {
        for (int i = 0; i < count; ++i) stage.step();
    }

    HunterBuild build;
    Stage stage;
    Hunter* hunter = nullptr;
};

TEST_F(HunterTest, held_attacks_keep_their_rhythm_and_early_ones_wait) {
    struct Case {
        std::string_view class_name;
        int steps_between;
    };
    for (Case expected : {Case{"reaver", 17}, Case{"rogue", 11}}) {
        Hunter& hunter = hunter_of(expected.class_name);
        hunter.teleport({1000, 1000});
        hunter.stats.attack_cd_s = expected.class_name == "reaver" ? 0.28f : 0.18f;
        Dummy& foe = dummy({1020, 1000});
        hunter.intent.aim = foe.place;
        hunter.intent.press(Act::attack);
        hunter.intent.hold(Act::attack, true);
        std::vector<int> when;
        for (int step = 0; step < 3 * expected.steps_between; ++step) {
            const std::size_t before = foe.hits.size();
            stage.step();
            if (foe.hits.size() > before) when.push_back(step);
        }
        EXPECT_EQ(when, (std::vector<int>{0, expected.steps_between, 2 * expected.steps_between}));
        EXPECT_FLOAT_EQ(foe.hits[0], hunter.damage_of(hunter.stats.basic_attack_mult, Power::weapon));
        foe.leave();
        hunter.leave();
    }

    Hunter& hunter = hunter_of("reaver");
    hunter.stats.attack_cd_s = 0.28f;
    Dummy& foe = dummy({20, 0});
    hunter.intent.aim = foe.place;
    hunter.intent.press(Act::attack);
    steps(12);
    hunter.intent.press(Act::attack);
    steps(5);
    EXPECT_EQ(foe.hits.size(), 1u);
    steps(1);
    EXPECT_EQ(foe.hits.size(), 2u);
}

TEST_F(HunterTest, a_dodge_costs_a_charge_and_prevents_damage) {
    Hunter& hunter = hunter_of("reaver");
    hunter.intent.move = {0, 1};
    hunter.intent.press(Act::dodge);
    steps(1);
    const float started_at = hunter.place.y;
    EXPECT_EQ(hunter.dodge.charges(), 2);
    hunter.intent.move = {0, 0};
    hunter.take_damage({.amount = 50});
    EXPECT_EQ(hunter.hp, hunter.max_hp);
    steps(8);
    EXPECT_FALSE(hunter.dodge.running());
    EXPECT_NEAR(hunter.place.y - started_at, 8 * 64 / 0.12f / 60, 0.01f);
    hunter.take_damage({.amount = 50});
    EXPECT_LT(hunter.hp, hunter.max_hp);
    steps(static_cast<int>(hunter.stats.dodge_recharge_s * 60));
    EXPECT_EQ(hunter.dodge.charges(), 3);
}

// A cast requested just before the cooldown ends fires in the step in which it ends, at the place it was
// aimed.
TEST_F(HunterTest, early_casts_wait_for_their_cooldown) {
    Hunter& hunter = hunter_of("emberkin");
    Dummy& foe = dummy({30, 0});
    hunter.intent.cast(0, foe.place);
    steps(1);
    ASSERT_EQ(foe.hits.size(), 1u);
    const int cooldown_steps = static_cast<int>(std::ceil(hunter.cast_slot_cd(0) * 60));
    steps(cooldown_steps - 30);
    hunter.intent.cast(0, foe.place);  // far too early
    steps(22);
    EXPECT_EQ(foe.hits.size(), 1u);
    hunter.intent.cast(0, foe.place);  // just early enough
    steps(7);
    EXPECT_EQ(foe.hits.size(), 1u);
    steps(1);
    EXPECT_EQ(foe.hits.size(), 2u);
}

TEST_F(HunterTest, every_starting_skill_hits) {
    for (std::string_view class_id : class_ids) {
        Hunter& hunter = hunter_of(class_id.substr(class_id.rfind('.') + 1));
        for (CastSlot slot : {0, 1, class_slot}) {
            hunter.respawn({0, 0});
            Dummy& foe = dummy({28, 0});
            ASSERT_TRUE(hunter.cast_slot(slot, foe.place)) << class_id << " " << slot;
            steps(40);
            EXPECT_GT(foe.hits.size(), 0u) << hunter.cast_skill_id(slot);
            EXPECT_GT(hunter.cast_slot_cd(slot), 0) << hunter.cast_skill_id(slot);
            foe.leave();
        }
        hunter.leave();
        steps(1);
    }
}

TEST_F(HunterTest, a_rune_repeats_a_bolt_with_its_original_damage) {
    build.change().skill_runes = {{"cleave", "rune_of_echoes"}};
    Hunter& hunter = hunter_of("mage");
    hunter.stats.attack_damage = 20;
    hunter.stats.basic_attack_mult = 0.9f;
    hunter.stats.crit_chance = 1;
    hunter.stats.crit_mult = 2;
    Dummy& foe = dummy({60, -10});
    hunter.intent.aim = foe.place;
    hunter.intent.press(Act::attack);
    steps(16);
    ASSERT_EQ(foe.hits.size(), 1u);
    EXPECT_FLOAT_EQ(foe.hits[0], 36);
    hunter.intent.aim = {-100, 0};
    hunter.stats.attack_damage = 1;
    steps(30);
    ASSERT_EQ(foe.hits.size(), 2u);
    EXPECT_FLOAT_EQ(foe.hits[1], 7.2f);
}

TEST_F(HunterTest, buffs_end_by_real_time_and_forms_by_steps) {
    Hunter& hunter = hunter_of("reaver");
    hunter.buffs.add({.damage = 2}, stage.real_time + 1);
    hunter.buffs.take_form("pyre", 1, {.move = 1.5f, .leech = 0.1f});
    for (int i = 0; i < 30; ++i) stage.step(0.04);  // hitstop slows the game
    EXPECT_EQ(hunter.buffs.now().damage, 1);
    EXPECT_EQ(hunter.buffs.now().move, 1.5f);
    steps(31);
    EXPECT_EQ(hunter.buffs.now(), BuffMults());
}

TEST_F(HunterTest, the_flask_heals_two_fifths_in_two_seconds) {
    Hunter& hunter = hunter_of("reaver");
    EXPECT_FALSE(hunter.drink_flask());  // nothing to heal
    std::vector<float> told;
    Connection healed =
        stage.hear<HealNumber>([&](const HealNumber& number) { told.push_back(number.amount); });
    hunter.hp = 0.3f * hunter.max_hp;
    hunter.intent.press(Act::flask);
    steps(1);
    EXPECT_FALSE(hunter.drink_flask());  // still healing
    steps(130);
    EXPECT_NEAR(hunter.hp, 0.7f * hunter.max_hp, 0.01f);
    const float fifth = std::ceil(0.2f * hunter.max_hp - 0.01f);
    EXPECT_EQ(told, (std::vector{fifth, fifth}));  // at once, and when the rest is healed
    EXPECT_EQ(hunter.flask.charges(), 1);
    for (int kill = 0; kill < 5; ++kill) EXPECT_FALSE(hunter.flask.count_kill());
    EXPECT_TRUE(hunter.flask.count_kill());
}

TEST_F(HunterTest, a_buried_hunter_cannot_drink) {
    Hunter& hunter = hunter_of("reaver");
    int hints = 0;
    Connection hint = stage.hear<FieldHint>([&](const FieldHint&) { ++hints; });
    ASSERT_TRUE(hunter.apply_burial());
    hunter.intent.press(Act::flask);
    steps(1);
    EXPECT_EQ(hints, 0);
    EXPECT_EQ(hunter.flask.charges(), 2);
}

TEST_F(HunterTest, buffs_keep_their_length_on_another_stage) {
    Hunter& hunter = hunter_of("reaver");
    stage.real_time = 600;
    hunter.buffs.add({.damage = 2}, stage.real_time + 5);
    Stage dungeon;
    auto& below = dungeon.add(std::make_unique<Hunter>(build));
    below.inherit_travel_state(hunter);
    for (int i = 0; i < 4 * 60; ++i) dungeon.step();
    EXPECT_EQ(below.buffs.now().damage, 2);
    for (int i = 0; i < 2 * 60; ++i) dungeon.step();
    EXPECT_EQ(below.buffs.now().damage, 1);
}

TEST_F(HunterTest, a_dodge_leaves_three_afterimages) {
    Hunter& hunter = hunter_of("reaver");
    std::vector<float> left_at;
    Connection ghost = stage.hear<Afterimage>([&](const Afterimage&) { left_at.push_back(hunter.place.x); });
    hunter.intent.aim = {100, 0};
    hunter.intent.press(Act::dodge);
    steps(20);
    ASSERT_EQ(left_at.size(), 3u);
    EXPECT_LT(left_at[0], left_at[1]);
    EXPECT_LT(left_at[1], left_at[2]);
}

TEST_F(HunterTest, effects_have_the_tone_of_their_skill) {
    Hunter& hunter = hunter_of("mage");
    std::vector<Tone> told;
    Connection cast = stage.hear<CastEffect>([&](const CastEffect& effect) { told.push_back(effect.tone); });
    hunter.execute_innate_cast(class_slot, {10, 0});
    SkillDef burst;
    burst.id = "burst";
    burst.kind = SkillKind::nova;
    for (Element element : {Element::violet, Element::crimson}) {
        burst.params.element = element;
        use_skill(hunter, burst, {10, 0});
        hunter.cooldowns.clear();
    }
    EXPECT_EQ(told, (std::vector<Tone>{Tone::frost, Tone::umbral, Tone::blood}));
}

TEST_F(HunterTest, meteors_land_even_after_their_caster_died) {
    Hunter& hunter = hunter_of("mage");
    SkillDef star;
    star.id = "star";
    star.kind = SkillKind::ground_burst;
    for (auto [key, value] : {std::pair(Param::range, 10.0f),
                              {Param::radius, 1.0f},
                              {Param::delay, 0.4f},
                              {Param::count, 3.0f},
                              {Param::impact_interval, 0.3f}})
        star.params[key] = value;
    Dummy& under = dummy({100, 0});
    Dummy& beside = dummy({100, 23});
    ASSERT_TRUE(use_skill(hunter, star, Vec2(100, 0)));
    hunter.take_damage({.amount = 1e6f});
    ASSERT_TRUE(hunter.dead);
    std::vector<int> when;
    for (int step = 1; step <= 70; ++step) {
        const std::size_t before = under.hits.size();
        stage.step();
        if (under.hits.size() > before) when.push_back(step);
    }
    EXPECT_EQ(when, (std::vector<int>{24, 42, 60}));
    EXPECT_TRUE(beside.hits.empty());
}

TEST_F(HunterTest, the_dead_keep_the_colours_of_their_class) {
    Hunter& hunter = hunter_of("emberkin");
    hunter.take_damage({.amount = 1e6f});
    steps(1);
    ASSERT_TRUE(hunter.dead);
    EXPECT_EQ(hunter_look(hunter)->body.tint, hunter_class("core.class.emberkin").tint);
}

TEST_F(HunterTest, a_heavy_blow_throws_a_rider_off) {
    Hunter& hunter = hunter_of("reaver");
    Mount strider;
    strider.record.uid = 7;
    strider.record.speed_mult = 1.5f;
    hunter.mounting.choose(strider);
    std::string said;
    const Connection texts = stage.hear<FloatingText>([&](const FloatingText& text) { said = text.key; });
    hunter.intent.press(Act::mount);
    hunter.intent.move = {1, 0};
    steps(10);
    EXPECT_EQ(said, "mount_stand_still");
    hunter.intent.move = {0, 0};
    steps(10);
    hunter.intent.press(Act::mount);
    steps(20);
    hunter.take_damage({.amount = 1});  // cancels mounting
    steps(40);
    EXPECT_FALSE(hunter.mounting.mounted());
    hunter.intent.press(Act::mount);
    steps(50);
    ASSERT_TRUE(hunter.mounting.mounted());

    hunter.hp = hunter.max_hp;
    hunter.stats.resist_pct = 0;
    hunter.take_damage({.amount = 0.1f * hunter.max_hp, .type = DamageType::fire});
    EXPECT_TRUE(hunter.mounting.mounted());
    hunter.take_damage({.amount = 0.15f * hunter.max_hp, .type = DamageType::fire});
    EXPECT_FALSE(hunter.mounting.mounted());
    EXPECT_NEAR(hunter.hp, 0.7f * hunter.max_hp, 0.01f);
    EXPECT_GT(hunter.statuses.slow_left(), 1);
}

// Ground up to a rift at x = 40, and again from 54 on; only water north of y = -50.
struct TornGround : WorldQueries {
    bool is_walkable(Vec2 at) const override { return at.y > -50 && (at.x <= 40 || at.x >= 54); }
    Vec2 random_walkable_in_ring(Vec2 center, float, float, Rng&, bool) const override { return center; }
    Vec2 spawn_point() const override { return {0, 0}; }
    bool rift_path_blocked(Vec2 from, Vec2 to) const override { return from.x <= 40 && to.x > 40; }
    std::optional<Vec2> rift_vault_landing(Vec2 from, Vec2 direction, float reach) const override {
        const Vec2 far = from + direction * reach;
        return from.x <= 40 && far.x >= 54 ? std::optional(far) : std::nullopt;
    }
};

TEST(HunterOnTornGround, stops_at_a_rift_but_can_dodge_over_it) {
    const TornGround ground;
    const HunterBuild build;
    Stage stage(ground);
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    int hints = 0;
    Connection hint =
        stage.hear<FieldHint>([&](const FieldHint& told) { hints += told.key == "msg_rift_vault"; });
    hunter.intent.move = {1, 0};
    for (int i = 0; i < 60; ++i) stage.step();
    EXPECT_NEAR(hunter.place.x, 40, 2);
    EXPECT_EQ(hints, 1);

    int ghosts = 0;
    Connection ghost = stage.hear<Afterimage>([&](const Afterimage&) { ++ghosts; });
    hunter.intent.press(Act::dodge);
    hunter.intent.move = {1, 0};
    float highest = 0;
    for (int i = 0; i < 9; ++i) {
        stage.step();
        highest = std::max(highest, hunter.dodge.height());
    }
    EXPECT_GT(highest, 13);
    EXPECT_EQ(ghosts, 0);
    EXPECT_GE(hunter.place.x, 54);
    EXPECT_FALSE(hunter.is_airborne());
    EXPECT_EQ(hunter.dodge.charges(), 2);
}

TEST(HunterOnTornGround, cannot_dodge_or_dash_through_a_thin_wall) {
    World world;
    auto chunk = std::make_unique<Chunk>();
    chunk->tiles.fill(Tile::grass);
    chunk->foundations.push_back({{200, 100}, {6, 200}});
    world.add(std::move(chunk));
    const HunterBuild build;
    Stage stage(world);
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    hunter.teleport({150, 200});
    hunter.intent.move = {1, 0};
    for (int i = 0; i < 60; ++i) stage.step();
    hunter.intent.press(Act::dodge);
    for (int i = 0; i < 12; ++i) stage.step();
    EXPECT_LT(hunter.place.x, 200);
    for (float reach : {64.0f, 72.0f, 100.0f})
        EXPECT_LT(project_dash_endpoint(world, hunter.place, {400, 200},
                                        {.kind = SkillKind::dash_strike, .reach = reach})
                      ->x,
                  200)
            << reach;
}

TEST(HunterOnTornGround, slides_into_a_passage_that_is_slightly_missed) {
    World world;
    auto chunk = std::make_unique<Chunk>();
    chunk->tiles.fill(Tile::grass);
    for (int x = 0; x < chunk_side; ++x)
        if (x != 20) chunk->tiles[index_in_chunk({x, 10})] = Tile::rock;
    world.add(std::move(chunk));
    const HunterBuild build;
    for (const auto& [x, passes] :
         {std::pair(315.0f, false), {316.5f, true}, {328.0f, true}, {339.5f, true}, {341.0f, false}}) {
        Stage stage(world);
        auto& hunter = stage.add(std::make_unique<Hunter>(build));
        hunter.teleport({x, 200});
        hunter.intent.move = {0, -1};
        for (int i = 0; i < 90; ++i) stage.step();
        EXPECT_EQ(hunter.place.y < 160, passes) << x;
    }
}

TEST(HunterOnTornGround, a_flyer_lands_only_where_there_is_ground) {
    const TornGround ground;
    const HunterBuild build;
    Stage stage(ground);
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    Mount drake;
    drake.record.kind = "fly";
    hunter.mounting.choose(drake);
    hunter.mounting.toggle();
    hunter.intent.move = {0, -1};
    for (int i = 0; i < 75; ++i) stage.step();
    const Vec2 over_water = hunter.place;
    ASSERT_LT(over_water.y, -100);
    hunter.intent.press(Act::attack);  // which would require dismounting
    stage.step();
    EXPECT_TRUE(hunter.mounting.mounted());
    EXPECT_EQ(hunter.attack_cd(), 0);
    hunter.take_damage({.amount = 0.5f * hunter.max_hp, .type = DamageType::fire});
    EXPECT_FALSE(hunter.mounting.mounted());
    EXPECT_TRUE(ground.is_walkable(hunter.place));
    EXPECT_LT(glm::distance(hunter.place, over_water), 96);
}

// A wall between 40 and 60 that blocks flyers, too.
struct KeepWall : TornGround {
    bool guarded_path_blocked(Vec2 from, Vec2 to) const override { return to.x > 40 && from.x < 60; }
};

TEST(HunterOnTornGround, can_fly_out_of_a_wall_that_closed_around_them) {
    const KeepWall ground;
    const auto moved = [&](Vec2 from, Vec2 step) { return project_move(ground, from, step, true); };
    EXPECT_EQ(moved({38, 0}, {4, 0}), Vec2(38, 0));
    EXPECT_EQ(moved({50, 0}, {4, 0}), Vec2(54, 0));
    EXPECT_EQ(moved({50, 0}, {-4, 0}), Vec2(46, 0));
}

TEST(GroundAim, spreads_impacts_around_the_aim_within_bounds) {
    using Points = std::vector<Vec2>;
    EXPECT_EQ(ground_aim::ground_points({0, 0}, {160, 0}, 100, 7, 30),
              (Points{{100, 0}, {100, 30}, {100, -30}}));
    EXPECT_EQ(ground_aim::ground_points({0, 0}, {0, 0}, 100, 2, 30), (Points{{0, 0}, {0, 30}}));
    EXPECT_EQ(ground_aim::ground_points({0, 0}, {50, 0}, 100, -1, 30), (Points{{50, 0}}));
    EXPECT_EQ(ground_aim::ground_points({0, 0}, {50, 0}, 100, 3, 30, {{0, -10}, {200, 100}}),
              (Points{{50, 0}, {80, 0}, {20, 0}}));
    EXPECT_EQ(ground_aim::resolve({0, 0}, {160, 0}, 100, {{0, 0}, {80, 10}}), Vec2(80, 0));
}

struct Camp : Encounter {
    explicit Camp(Vec2 at, int number = 0) : at(at), number(number) {}
    void step() override {
        stage().offers.push_back({this, "escort_accept", at, 48, {number}, whom});
        stage().tasks.push_back({.text = "escort_accept", .at = at, .reach = 100 - at.x, .with = {number}});
    }
    void accepted(const Offer&, Hunter&) override { ++taken; }
    Vec2 at;
    int number, taken = 0;
    const Body* whom = nullptr;
};

TEST_F(HunterTest, a_press_accepts_the_nearest_offer_or_the_one_that_it_names) {
    Hunter& hunter = hunter_of("reaver");
    Camp &far = stage.open(std::make_unique<Camp>(Vec2(40, 0), 1)),
         &near = stage.open(std::make_unique<Camp>(Vec2(0, 30), 2));
    auto press = [&](std::string name = "") {
        hunter.intent.offer = std::move(name);
        hunter.intent.press(Act::accept);
        steps(5);
    };
    press();
    EXPECT_EQ(near.taken, 1);
    EXPECT_EQ(far.taken, 0);
    const HunterSheet sheet = sheet_of(hunter);
    ASSERT_EQ(sheet.offers.size(), 2u);
    EXPECT_EQ(sheet.task->with, sheet.offers[1].with) << "the task with the smallest reach";
    press(sheet.offers[1].name());
    EXPECT_EQ(far.taken, 1);

    Body somebody_else;
    far.whom = &somebody_else;
    press(sheet.offers[1].name());
    EXPECT_EQ(far.taken, 1) << "a late press accepts no other offer";
    EXPECT_EQ(near.taken, 1);
    hunter.teleport({0, 100});
    press();
    EXPECT_EQ(near.taken, 1);
}

TEST_F(HunterTest, a_held_hunter_cannot_move_until_released) {
    Hunter& hunter = hunter_of("reaver");
    hunter.intent.move = {1, 0};
    hunter.hold(0.5f);
    steps(20);
    EXPECT_EQ(hunter.place, Vec2(0, 0));
    EXPECT_TRUE(sheet_of(hunter).blocked);
    steps(20);
    EXPECT_GT(hunter.place.x, 0);
}

}
}
