#include "game/session/deeds/companions.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/companions/snares.hpp"
#include "game/content/progression.hpp"
#include "game/creatures/creature.hpp"
#include "game/stage/ground_loot.hpp"
#include "game/stage/happenings.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

constexpr float step_s = Body::step_s;

// Takes all damage, and counts as fighting only when a test says so.
struct Foe : Body {
    explicit Foe(Vec2 at) : Body(Side::creatures) { place = at; }
    void take_damage(const Hit& hit) override { taken += hit.amount; }
    void shove(Vec2 direction, float distance) override { place += direction * distance; }
    bool is_threat() const override { return threat; }
    float taken = 0;
    bool threat = true;
};

PetRecord stalker(std::vector<std::string> skills = {}) {
    return {.uid = 9,
            .name = {"Stalker 100%", ""},
            .species = "core.creature.gloamfen_stalker",
            .skills = std::move(skills),
            .chassis = {.species = "core.creature.gloamfen_stalker"}};
}

class CompanionTest : public testing::Test {
protected:
    Pet& add(const PetRecord& record, Vec2 at = {0, 0}, int level = 1) {
        auto pet = std::make_unique<Pet>(record, level);
        pet->place = at;
        return stage.add(std::move(pet));
    }
    Foe& foe_at(Vec2 at) { return stage.add(std::make_unique<Foe>(at)); }
    void run(float seconds) {
        for (int i = 0; i < static_cast<int>(std::round(seconds / step_s)); ++i) stage.step();
    }

    TestFolder folder;
    Session session;
    HunterBuild build;
    Stage stage;
    Hunter& hunter = stage.add(std::make_unique<Hunter>(build));
};

// --- growth ---

TEST_F(CompanionTest, gets_stronger_with_hunter_and_bond_without_being_healed) {
    PetRecord record = stalker();
    record.chassis.base_hp = 225;
    record.chassis.base_damage = 11;
    record.chassis.power_edge = 1.5f;
    record.roll_pct = 90;
    const auto grown = [](int level) {
        return 0.9f * static_cast<float>(progression::power_mult(level, 1.5));
    };
    Pet& pet = add(record, {0, 0}, 11);
    EXPECT_FLOAT_EQ(pet.max_hp, 225 * grown(11));
    EXPECT_FLOAT_EQ(pet.damage(), 11 * grown(11));
    pet.hp = pet.max_hp / 2;
    record.bond_xp = 999;
    pet.follow_record(record, 21);
    EXPECT_FLOAT_EQ(pet.max_hp, 225 * grown(21) * 1.27f);
    EXPECT_FLOAT_EQ(pet.hp, pet.max_hp / 2);

    const Pet plain(PetRecord{.uid = 9}, 21);  // its body is unknown
    EXPECT_EQ(plain.max_hp, 120);
    EXPECT_EQ(plain.damage(), 14);
}

TEST(Companion, limits_the_numbers_of_old_files) {
    PetRecord record = stalker();
    record.chassis = {.scale = 0.1f,
                      .body_radius = 1,
                      .attack_reach = 2,
                      .base_speed = 10,
                      .attack_cd = 0.1f,
                      .base_hp = 0,
                      .base_damage = 0,
                      .power_edge = 9};
    record.recovery_left = 20;
    const Pet small(record, 1);
    const CaptureProfile& body = small.record().chassis;
    EXPECT_EQ((std::vector{body.scale, body.body_radius, body.attack_reach, body.base_speed, body.attack_cd,
                           body.base_hp, body.base_damage, body.power_edge}),
              (std::vector{0.3f, 3.0f, 8.0f, 32.0f, 0.4f, 1.0f, 0.5f, 4.0f}));
    EXPECT_EQ(small.rest_left(), 15);
    EXPECT_EQ(small.hp, 0);
}

TEST_F(CompanionTest, a_reward_is_as_colourful_as_a_captured_one) {
    const auto red_of = [&](const PetRecord& record) {
        return std::get<const CreatureLook*>(add(record).look())->body.tint.r;
    };
    const PetRecord unknown{.uid = 9, .bundle = "fen_boar"};
    PetRecord given = unknown;
    given.chassis = {.bundle = "fen_boar", .base_hp = 90};
    EXPECT_FLOAT_EQ(red_of(unknown), 0.6f);
    EXPECT_FLOAT_EQ(red_of(given), 0.8f);
}

// --- choosing foes ---

TEST_F(CompanionTest, attacks_only_fighting_creatures_near_its_hunter) {
    Pet& pet = add(stalker(), {30, 0});
    Foe& calm = foe_at({60, 0});
    calm.threat = false;
    run(2);
    EXPECT_EQ(calm.taken, 0);
    calm.threat = true;
    run(2);
    EXPECT_GE(calm.taken, pet.damage());

    calm.threat = false;  // such as a guard who has done his duty
    run(0.3f);            // a blow that has begun still falls
    const float bitten = calm.taken;
    run(2);
    EXPECT_EQ(calm.taken, bitten);
    calm.threat = true;

    calm.place = {500, 0};  // beyond its leash
    run(5);
    EXPECT_LE(glm::distance(pet.place, hunter.place), Pet::follows_beyond + 1);
    hunter.teleport({1000, 0});
    run(0.1f);
    EXPECT_LE(glm::distance(pet.place, hunter.place), Pet::follows_beyond);
}

TEST_F(CompanionTest, makes_room_for_its_hunter_and_for_others) {
    const std::array pets{&add(stalker()), &add(stalker()), &add(stalker())};
    run(3);
    for (const Pet* pet : pets) {
        EXPECT_GT(glm::distance(pet->place, hunter.place), 15);
        for (const Pet* other : pets)
            EXPECT_TRUE(other == pet || glm::distance(pet->place, other->place) > 12);
    }
}

TEST_F(CompanionTest, stops_its_cast_when_the_hunter_dies_without_a_cooldown) {
    Pet& pet = add(stalker({"core.skill.ambush_claw"}), {20, 0});
    Foe& foe = foe_at({40, 0});
    run(0.1f);
    ASSERT_TRUE(pet.casting());
    hunter.dead = true;
    run(1);
    EXPECT_FALSE(pet.casting());
    EXPECT_EQ(pet.cooldown_of(*pet.skills()[0]), 0);
    EXPECT_EQ(foe.taken, 0);
}

// --- skills ---

TEST_F(CompanionTest, each_kind_of_skill_has_its_effect) {
    struct Case {
        const char* skill;
        Vec2 ahead, behind;
        float ahead_takes, behind_takes;  // as multiples of its damage
    };
    for (const Case& c :
         {Case{"ambush_claw", {30, 0}, {-30, 0}, 1.5f, 0}, Case{"hex_bolt", {60, 0}, {-60, 0}, 1.2f, 0},
          Case{"ground_pound", {30, 0}, {30, 40}, 1.5f, 1.5f},
          Case{"mire_spit", {30, 0}, {-60, 0}, 0.625f, 0},  // half of it at once, the rest from its field
          Case{"tusk_rush", {60, 0}, {-60, 0}, 1.6f, 0}}) {
        SCOPED_TRACE(c.skill);
        const CompanionSkillDef& skill = *pet_skill_def(std::string("core.skill.") + c.skill);
        Stage range;
        range.add(std::make_unique<Hunter>(build));
        Pet& pet = range.add(std::make_unique<Pet>(stalker({skill.id}), 1));
        Foe& ahead = range.add(std::make_unique<Foe>(c.ahead));
        Foe& behind = range.add(std::make_unique<Foe>(c.behind));
        pet.begin_cast(skill, c.ahead);
        const int windup = static_cast<int>(std::ceil(skill.numbers.windup_ticks * 2));
        for (int i = 0; i < windup + 2; ++i) range.step();
        EXPECT_FALSE(pet.casting());
        EXPECT_GT(pet.cooldown_of(skill), skill.numbers.cooldown_s - 0.2f);
        for (int i = 0; i < 10 && !range.friendly_shots.all().empty(); ++i) range.step();
        EXPECT_FLOAT_EQ(ahead.taken, c.ahead_takes * pet.damage());
        EXPECT_FLOAT_EQ(behind.taken, c.behind_takes * pet.damage());
        EXPECT_EQ(range.fields.all().size(), skill.numbers.field_duration_s ? 1u : 0u);
    }
}

TEST_F(CompanionTest, a_stalkers_claw_interrupts_only_leaps) {
    const CompanionSkillDef& claw = *pet_skill_def("core.skill.ambush_claw");
    for (const auto& [foe, breaks] : {std::pair{"lunger", true}, {"wyrm", false}}) {
        SCOPED_TRACE(foe);
        Stage range;
        range.add(std::make_unique<Hunter>(build));
        auto made = make_creature(foe);
        made->place = {60, 0};
        Creature& leaper = range.add(std::move(made));
        leaper.give_chase();
        for (int i = 0; i < 60 && !leaper.cast().skill; ++i) range.step();
        ASSERT_TRUE(leaper.cast().skill && leaper.cast().skill->breakable);
        auto pet = std::make_unique<Pet>(stalker({claw.id}), 1);
        pet->place = leaper.place + Vec2(0, 20);
        range.add(std::move(pet)).begin_cast(claw, leaper.place);
        for (int i = 0; i < 20; ++i) range.step();
        EXPECT_LT(leaper.hp, leaper.max_hp);
        EXPECT_EQ(leaper.has_status(Status::stagger), breaks);
    }
}

TEST_F(CompanionTest, its_fields_have_the_element_of_the_skill) {
    for (const auto& [skill, kind] : {std::pair{"core.skill.brood_fire", FieldKind::fire},
                                      {"core.skill.mire_spit", FieldKind::mire},
                                      {"fen_bells.skill.fen_water", FieldKind::mire}}) {
        SCOPED_TRACE(skill);
        Stage range;
        range.add(std::make_unique<Hunter>(build));
        range.add(std::make_unique<Pet>(stalker({skill}), 1)).begin_cast(*pet_skill_def(skill), {30, 0});
        for (int i = 0; i < 120 && range.fields.all().empty(); ++i) range.step();
        ASSERT_FALSE(range.fields.all().empty());
        EXPECT_EQ(range.fields.all().front().kind, kind);
    }
}

TEST_F(CompanionTest, summons_temporary_spirits_without_a_record) {
    Pet& pet = add(stalker({"core.skill.two_shadows"}), {20, 0});
    pet.begin_cast(*pet.skills()[0], {60, 0});
    run(0.5f);
    ASSERT_EQ(pet.live_summons(), 2);
    for (const Pet& spirit : stage.companions)
        if (&spirit != &pet) {
            EXPECT_TRUE(spirit.is_spirit());
            EXPECT_LT(spirit.uid(), 1);
            EXPECT_NEAR(spirit.damage(), 0.35f * pet.damage(), 0.001f);
            EXPECT_TRUE(spirit.skills().empty());
        }
    run(10);
    EXPECT_EQ(pet.live_summons(), 0);
    EXPECT_EQ(stage.companions.all().size(), 1u);
}

TEST_F(CompanionTest, a_cooldown_follows_its_skill_to_another_slot) {
    PetRecord record = stalker({"core.skill.ambush_claw", "core.skill.rending_bite"});
    record.bond_xp = 30;
    Pet& pet = add(record);
    const CompanionSkillDef &claw = *pet.skills()[0], &bite = *pet.skills()[1];
    pet.begin_cast(claw, {30, 0});
    run(0.5f);
    const float left = pet.cooldown_of(claw);
    ASSERT_GT(left, 1);
    for (const std::vector<std::string>& build :
         {std::vector{bite.id, claw.id}, {bite.id, ""}, {claw.id, bite.id}}) {
        record.skill_build = build;
        pet.follow_record(record, 1);
        EXPECT_EQ(pet.cooldown_of(claw), left);
    }
}

// --- loot ---

TEST_F(CompanionTest, fetches_loot_near_its_hunter_outside_fights) {
    auto& ground = stage.show<GroundLoot>();
    int brought = 0;
    ground.hand_over = [&](Pickup&, const Body&) { return ++brought, true; };
    ground.lay({.kind = PickupKind::gold, .at = {80, 0}});
    ground.lay({.kind = PickupKind::gold, .at = {-140, 0}});  // too far from the hunter
    Pet& resting = add(stalker(), {70, 20});
    resting.fetches_loot = true;
    resting.take_damage({.amount = 1e6f});
    run(1);
    EXPECT_EQ(brought, 0);
    add(stalker(), {40, 0}).fetches_loot = true;
    run(2);
    EXPECT_EQ(brought, 1);
    EXPECT_EQ(ground.size(), 1u);
}

// --- the companions of a hunter with a save ---

class RetinueTest : public CompanionTest {
protected:
    RetinueTest() { session.login("Mira", {.class_id = "core.class.reaver"}); }

    std::vector<PetRecord>& pets() { return session.change().companions.pets; }
    void carry(std::initializer_list<std::int64_t> uids) {
        for (const std::int64_t uid : uids) pets().push_back(stalker()), pets().back().uid = uid;
    }
    Creature& creature_at(Vec2 at) {
        auto creature = std::make_unique<Creature>();
        creature->place = creature->pack_anchor = at;
        return stage.add(std::move(creature));
    }

    Retinue& retinue = stage.open(std::make_unique<Retinue>(session, hunter));
};

TEST_F(RetinueTest, defeated_companions_rest_outside_fights_and_keep_their_state) {
    carry({41, 42});
    for (PetRecord& record : pets()) record.skills = {"core.skill.hearth_ring"};
    run(0.1f);
    Pet &pet = *retinue.body_of(41), &other = *retinue.body_of(42);
    other.take_damage({.amount = 30});
    pet.take_damage({.amount = 1e6f});
    Creature& boss = creature_at({124, 0});
    boss.enrage(1);
    boss.numbers.move_speed = 0;
    run(16);
    EXPECT_EQ(pet.rest_left(), 15);
    boss.leave();
    run(5);
    EXPECT_NEAR(pet.rest_left(), 10, 0.1f);

    Stage next;
    auto& arrived = next.add(std::make_unique<Hunter>(build));
    Retinue& there = next.open(std::make_unique<Retinue>(session, arrived));
    EXPECT_EQ(there.body_of(41)->rest_left(), pet.rest_left());
    EXPECT_EQ(there.body_of(42)->hp, 90);

    const CompanionSkillDef& ring = *other.skills()[0];
    there.body_of(42)->begin_cast(ring, {50, 0});
    for (int i = 0; i < 60; ++i) next.step();
    retinue.continue_from(there);  // they return
    EXPECT_GT(other.cooldown_of(ring), 8);
    run(10.5f);
    EXPECT_FALSE(pet.resting());
    EXPECT_EQ(pet.hp, pet.max_hp);
    EXPECT_FALSE(pets()[0].recovery_left || pets()[0].health_fraction);
}

TEST_F(RetinueTest, defeated_companions_rest_on_an_escort_but_not_before_a_swarm) {
    struct Trouble : Encounter {
        bool holds = false, comes = false;
        bool prevents_travel() const override { return holds; }
        bool prevents_rest() const override { return comes; }
    };
    auto& trouble = stage.open(std::make_unique<Trouble>());
    carry({41});
    run(0.1f);
    Pet& pet = *retinue.body_of(41);
    pet.take_damage({.amount = 1e6f});
    trouble.comes = true;
    run(2);
    EXPECT_EQ(pet.rest_left(), 15);
    trouble.comes = false;
    trouble.holds = true;  // an escort continues, and no foe is near
    run(2);
    EXPECT_NEAR(pet.rest_left(), 13, 0.1f);
}

TEST_F(RetinueTest, companions_follow_a_hunter_who_is_revived_elsewhere) {
    carry({41});
    run(0.1f);
    hunter.take_damage({.amount = 1e6f});
    run(0.1f);
    hunter.respawn({3000, 0});
    run(0.1f);
    EXPECT_LE(glm::distance(retinue.body_of(41)->place, hunter.place), Pet::follows_beyond);
}

TEST_F(RetinueTest, kills_strengthen_the_bonds_of_nearby_companions) {
    carry({41, 42, 43});
    for (PetRecord& pet : pets())
        pet.bond_xp = 29, pet.skills = {"core.skill.ambush_claw", "core.skill.hex_bolt"};
    run(0.1f);
    retinue.body_of(42)->take_damage({.amount = 1e6f});
    retinue.body_of(43)->teleport({900, 0});
    ASSERT_EQ(retinue.body_of(41)->skills().size(), 1u);
    creature_at({30, 0}).take_damage({.amount = 1e6f});
    EXPECT_EQ((std::vector{pets()[0].bond_xp, pets()[1].bond_xp, pets()[2].bond_xp}),
              (std::vector{30, 29, 29}));
    EXPECT_EQ(retinue.body_of(41)->skills().size(), 2u);
}

TEST_F(RetinueTest, a_snare_catches_weak_creatures_and_a_fourth_replaces_the_third) {
    stage.open(std::make_unique<Snares>(session, hunter, retinue));
    std::string said;
    auto hears = stage.hear<FloatingText>([&](const FloatingText& text) { said = text.key; });
    auto press = [&] {
        hunter.intent.press(Act::capture);
        stage.step();
        return std::exchange(said, "");
    };
    EXPECT_EQ(press(), "msg_no_snare");
    session.change().snares = 40;
    EXPECT_EQ(press(), "msg_no_capture_target");
    hunter.apply_burial(0);
    EXPECT_EQ(press(), "");
    run(2.1f);
    Creature* creature = &creature_at({30, 0});
    creature->hp = creature->max_hp / 2;
    EXPECT_EQ(press(), "msg_too_strong");
    EXPECT_EQ(session.hunter().snares, 40);

    carry({41, 42, 43});
    stage.step();
    // Downed, so that they don't attack the creature.
    for (Pet& pet : stage.companions) pet.take_damage({.amount = 1e6f});
    creature->hp = 1;
    EXPECT_EQ(press(), "msg_slots_full");
    run(3.1f);
    creature->hp = 1;
    EXPECT_EQ(press(), "msg_slots_full");
    EXPECT_EQ(session.hunter().snares, 40);
    const int kills = session.hunter().kills;
    std::string last;
    for (int i = 0; i < 30 && last != "msg_bonded"; ++i) {
        creature->hp = 1;
        creature->teleport({30, 0});
        last = press();
    }
    EXPECT_EQ(last, "msg_bonded");
    EXPECT_LT(session.hunter().snares, 40);
    EXPECT_EQ(session.hunter().kills, kills);
    EXPECT_TRUE(stage.creatures.all().empty());
    const Companions& kept = session.hunter().companions;
    EXPECT_EQ(kept.stables.back()->uid, 41);
    ASSERT_EQ(kept.pets.size(), 3u);
    EXPECT_EQ(kept.pets.back().species, "core.creature.gloamfen_stalker");
    EXPECT_TRUE(retinue.body_of(kept.pets.back().uid));
    EXPECT_FALSE(retinue.body_of(41));
}

TEST_F(RetinueTest, hosts_buy_mounts_and_solo_players_get_a_quest) {
    session.change().gold = mounts::profile(mounts::eagle)->gold + 7;
    EXPECT_TRUE(deeds::field_mount_quest_available(session));
    EXPECT_FALSE(deeds::buy_party_mount(session, mounts::eagle));
    session.set_coop_role(CoopRole::guest);
    EXPECT_FALSE(deeds::party_stable_available(session) || deeds::field_mount_quest_available(session));
    session.set_coop_role(CoopRole::host);
    {
        const Retinue dungeon(session, hunter, false);
        EXPECT_FALSE(deeds::buy_party_mount(session, mounts::eagle));
    }
    EXPECT_TRUE(deeds::buy_party_mount(session, mounts::eagle));
    EXPECT_EQ(session.hunter().gold, 7);
    EXPECT_FALSE(deeds::field_mount_quest_available(session));
}

TEST_F(RetinueTest, a_ridden_dragon_is_not_also_a_companion) {
    carry({41});
    run(0.1f);
    Pet& dragon = *retinue.body_of(41);
    MountRecord saddle = mounts::new_instance("shadow_wyrmling");
    saddle.bond_uid = 41;
    hunter.mounting.choose(Mount::of(saddle));
    dragon.take_damage({.amount = 1e6f});
    hunter.mounting.toggle();
    EXPECT_FALSE(hunter.mounting.mounted());  // the companion rests
    run(16);
    hunter.mounting.toggle();
    ASSERT_TRUE(hunter.mounting.mounted());
    EXPECT_FALSE(dragon.present());
    hunter.teleport({400, 0});
    run(0.2f);
    hunter.mounting.dismount();
    EXPECT_TRUE(dragon.present());
    EXPECT_EQ(dragon.place, hunter.place);

    hunter.mounting.toggle();
    ASSERT_TRUE(hunter.mounting.mounted());
    ASSERT_TRUE(deeds::stable_companion(session, 41));
    run(0.1f);
    EXPECT_FALSE(hunter.mounting.mounted()) << "nothing is left to ride on";
}

}
}
