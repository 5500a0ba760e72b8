#include "game/stage/stage.hpp"
#include "game/stage/happenings.hpp"

#include "engine/records/binary.hpp"
#include "game/stage/intent.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

struct Stone : Body {
    Stone() : Body(Side::creatures) {}
    int steps = 0;
    void step() override { ++steps; }
};

TEST(Stage, removes_bodies_that_left_and_skips_dead_ones) {
    Stage stage;
    Stone& first = stage.add(std::make_unique<Stone>());
    Stone& second = stage.add(std::make_unique<Stone>());
    const Ref<Stone> gone = stage.ref(first), stays = stage.ref(second);

    std::vector<BodyId> seen;
    for (Body& body : stage.side(Side::creatures)) {
        seen.push_back(body.id());
        second.dead = true;                    // dies during the loop
        stage.add(std::make_unique<Stone>());  // and one more arrives
    }
    EXPECT_EQ(seen, (std::vector<BodyId>{1}));
    EXPECT_EQ(stage.find_living(stays), nullptr);
    EXPECT_EQ(stage.find(stays), &second);

    first.leave();
    EXPECT_EQ(stage.find(gone), &first);  // until the step is over
    stage.step();
    EXPECT_EQ(stage.find(gone), nullptr);
    Stone& heir = stage.add(std::make_unique<Stone>());
    EXPECT_EQ(stage.ref(heir).slot, gone.slot);  // its slot is used again, but not its id
    EXPECT_EQ(stage.find(gone), nullptr);
}

TEST(Stage, steps_every_body_once_even_without_a_list) {
    struct Two : Stone {
        void enter() override { stage().companions.add(*this); }
    };
    Stage stage;
    Stone& alone = stage.add(std::make_unique<Stone>());
    Stone& listed = stage.add(std::make_unique<Two>());
    for (int i = 0; i < 10; ++i) stage.step();
    EXPECT_EQ(alone.steps, 10);
    EXPECT_EQ(listed.steps, 10);
}

TEST(Stage, hides_sleeping_bodies_and_wakes_them_unchanged) {
    Stage stage;
    Stone& stone = stage.add(std::make_unique<Stone>());
    const Ref<Stone> ref = stage.ref(stone);
    const BodyId id = stone.id();
    stone.hp = 7;
    stone.ignite(4, 30);
    stone.fall_asleep();
    stage.step();
    EXPECT_EQ(stage.find(ref), nullptr);
    EXPECT_EQ(stage.find(id), nullptr);
    EXPECT_TRUE(stage.side(Side::creatures).all().empty());
    const int steps = stone.steps;
    for (int i = 0; i < 60; ++i) stage.step();
    EXPECT_EQ(stone.steps, steps);

    ASSERT_EQ(stage.sleepers(), std::vector<Body*>{&stone});
    stage.wake(stone);
    EXPECT_EQ(stage.find(ref), &stone);
    EXPECT_EQ(stage.find(id), &stone);
    EXPECT_EQ(stone.hp, 7);
    EXPECT_TRUE(stone.has_status(Status::ignite));
    stage.step();
    EXPECT_EQ(stone.steps, steps + 1);
}

// A guest's puppets have the ids of the host's bodies, and its own bodies never get one of those.
TEST(Stage, keeps_the_ids_of_a_hosts_bodies) {
    Stage stage;
    EXPECT_EQ(stage.add(std::make_unique<Stone>(), 5).id(), 5u);
    const BodyId own = stage.add(std::make_unique<Stone>()).id();
    EXPECT_EQ(stage.add(std::make_unique<Stone>(), 6).id(), 6u);
    EXPECT_NE(own, 6u);
    EXPECT_EQ(stage.find(own)->id(), own);
}

TEST(Stage, encounters_can_show_state_without_a_body) {
    struct Gate {
        float open = 0;
    };
    struct Keep : Encounter {
        void step() override { stage().show<Gate>().open += 0.5f; }
    };
    Stage stage;
    EXPECT_EQ(stage.shown<Gate>(), nullptr);
    stage.open(std::make_unique<Keep>());
    stage.step();
    stage.step();
    ASSERT_NE(stage.shown<Gate>(), nullptr);
    EXPECT_EQ(stage.shown<Gate>()->open, 1);
    stage.hide<Gate>();
    EXPECT_EQ(stage.shown<Gate>(), nullptr);
}

TEST(Footprint, touches_bodies_that_overlap_it) {
    const Footprint circle = Footprint::circle({0, 0}, 10),
                    sector = Footprint::sector({0, 0}, {1, 0}, 10, pi / 2),
                    lane = Footprint::lane({0, 0}, {20, 0}, 5);
    struct Case {
        const Footprint& ground;
        Vec2 at;
        bool touched;
    };
    for (const Case& expected :
         {Case{circle, {0, 13.9f}, true}, Case{circle, {0, 14.1f}, false}, Case{sector, {13, 0}, true},
          Case{sector, {0, 8}, false}, Case{sector, {0, 1.9f}, true},  // too close for the angle to matter
          Case{lane, {10, 8.9f}, true}, Case{lane, {10, 9.1f}, false}, Case{lane, {28.9f, 0}, true},
          Case{lane, {-9.1f, 0}, false}})
        EXPECT_EQ(expected.ground.touches(expected.at, 4), expected.touched)
            << expected.at.x << ", " << expected.at.y;
    EXPECT_EQ(Footprint::lane({3, 3}, {3, 3}, 5).shape, Footprint::Shape::circle);
}

TEST(Stage, notifies_the_listeners_for_that_kind) {
    Stage stage;
    float felt = 0;
    Connection shakes = stage.hear<Shake>([&](const Shake& shake) { felt += shake.amount; });
    stage.tell(Shake{2, {0, 0}});
    stage.tell(Hitstop{});
    shakes.disconnect();
    stage.tell(Shake{3, {0, 0}});
    EXPECT_EQ(felt, 2);
}

TEST(Intent, survives_being_sent) {
    Intent intent;
    intent.move = {0.5f, -0.5f};
    intent.hold(Act::attack, true);
    intent.press(Act::dodge);
    intent.cast(class_slot, {40, 2});
    const std::optional<Intent> received = from_binary<Intent>(to_binary(intent));
    ASSERT_TRUE(received);
    EXPECT_EQ(received->move, intent.move);
    EXPECT_TRUE(received->holds(Act::attack));
    EXPECT_EQ(received->presses, intent.presses);
    EXPECT_EQ(received->casts[class_slot].count, 1u);
    EXPECT_EQ(received->casts[class_slot].at, Vec2(40, 2));
}

TEST(Telegraphs, a_new_warning_replaces_the_plain_one_nearest_to_its_end) {
    Stage stage;
    Telegraphs& warnings = stage.telegraphs;
    std::vector<TelegraphHandle> rings;
    for (int i = 1; i < Telegraphs::general_cap; ++i)
        rings.push_back(
            warnings.raise({.duration = i == 7 ? 0.5f : 2.0f,
                            .theme = i == 3 ? enemy_marks::Design::pyre : enemy_marks::Design::plain}));
    warnings.step(stage, 0.25f);
    const TelegraphHandle late = warnings.raise({.duration = 1});
    EXPECT_EQ(warnings.find(rings[6]), nullptr);
    EXPECT_FALSE(warnings.sync(rings[6], {}, 1));
    ASSERT_NE(warnings.find(late), nullptr);
    EXPECT_NE(warnings.find(rings[2]), nullptr);
    warnings.step(stage, 3);
    EXPECT_EQ(warnings.active_count(), 0);
}

TEST(Telegraphs, a_warning_ends_with_its_owner) {
    Stage stage;
    Telegraphs& telegraphs = stage.telegraphs;
    {
        Warning warning(telegraphs, {.ground = Footprint::circle({0, 0}, 8), .duration = 1});
        telegraphs.step(stage, 5);
        EXPECT_EQ(telegraphs.active_count(), 1);  // only its owner sets its time
        warning = Warning(telegraphs, {.ground = Footprint::circle({9, 0}, 8), .duration = 1});
        EXPECT_EQ(telegraphs.active_count(), 1);
    }
    EXPECT_EQ(telegraphs.active_count(), 0);
}

TEST(Telegraphs, leaps_and_auras_have_their_own_limits) {
    Stage stage;
    Telegraphs& telegraphs = stage.telegraphs;
    const Body& friend_of_all = stage.add(std::make_unique<Body>());
    telegraphs.aura(friend_of_all, Color(), 22, 0);
    for (int i = 1; i < Telegraphs::general_cap; ++i)
        telegraphs.raise({.duration = 1, .theme = enemy_marks::Design::orun});
    EXPECT_EQ(telegraphs.raise({}), no_telegraph);
    EXPECT_EQ(telegraphs.aura(friend_of_all, Color()), no_telegraph);

    const Telegraphs::Raised leap{.duration = 0.1f, .driven = true, .kind = TelegraphKind::pounce};
    const TelegraphHandle first = telegraphs.raise(leap);
    for (int i = 0; i < 3; ++i) EXPECT_NE(telegraphs.raise(leap), no_telegraph);
    EXPECT_EQ(telegraphs.raise(leap), no_telegraph);
    telegraphs.sync(first, {}, 0);
    telegraphs.step(stage, 0.2f);
    ASSERT_TRUE(telegraphs.find(first));  // it waits for its owner to land
    telegraphs.impact_pounce(first, 0.16f);
    telegraphs.step(stage, 0.17f);
    EXPECT_FALSE(telegraphs.find(first));

    telegraphs.step(stage, 1);
    EXPECT_TRUE(telegraphs.has_danger_warning());  // three leaps
    EXPECT_EQ(telegraphs.active_count(), 4);
}

// A guest keeps one copy of each of the host's warnings, advances it, and drops it once the host no longer
// sends it.
TEST(Telegraphs, a_guest_shows_the_hosts_warnings_and_refuses_invalid_ones) {
    Stage host, guest;
    const TelegraphHandle lane =
        host.telegraphs.raise({.ground = Footprint::lane({0, 0}, {80, 0}, 6), .driven = true});
    host.telegraphs.raise({.ground = Footprint::circle({9, 9}, 20), .duration = 0.1f});
    double now = 400;  // the host's stage has existed for longer
    auto packet = [&] { return to_binary(host.telegraphs.rows_for_guests(now)); };
    auto send = [&] {
        const auto rows = from_binary<std::vector<TelegraphRow>>(packet());
        ASSERT_TRUE(rows);
        guest.telegraphs.show(*rows, now);
    };
    auto seen = [&] {
        std::vector<Telegraphs::Desc> live;
        std::ranges::copy_if(guest.telegraphs.all(), std::back_inserter(live), &Telegraphs::Desc::active);
        return live;
    };
    send();
    ASSERT_EQ(seen().size(), 2u);
    host.telegraphs.sync(lane, Footprint::lane({10, 0}, {90, 0}, 6), 0.25f);
    host.telegraphs.step(host, 0.11f);
    now += 0.11;
    send();
    ASSERT_EQ(seen().size(), 1u);
    EXPECT_EQ(seen()[0].kind, TelegraphKind::line);
    EXPECT_EQ(seen()[0].ground.at.x, 10);
    EXPECT_FLOAT_EQ(seen()[0].progress(), 0.75f);

    host.telegraphs.raise({.ground = Footprint::circle({30, 0}, 20), .duration = 2});
    host.telegraphs.clear(lane);
    const std::string told = packet();
    for (int i = 0; i < 60; ++i) host.telegraphs.step(host, Body::step_s);
    now += 1;
    EXPECT_EQ(packet(), told) << "while a warning only waits, nothing about it needs to be sent again";
    send();
    ASSERT_EQ(seen().size(), 1u);
    EXPECT_NEAR(seen()[0].left(), 1, 0.001f);

    const TelegraphRow wild{
        .handle = -7, .ground = Footprint::circle({0, 0}, 1e30f), .lands = 1e30, .beams = 1 << 30};
    const auto tamed = from_binary<TelegraphRow>(to_binary(wild));
    ASSERT_TRUE(tamed);
    EXPECT_LE(tamed->ground.radius, 4096);
    EXPECT_LE(tamed->beams, 32);
    guest.telegraphs.show({&*tamed, 1}, now);
    EXPECT_LE(seen()[0].left(), 60);
}

// Views draw what a peer sends without checking it.
TEST(Happenings, values_from_peers_are_limited) {
    const auto cast =
        from_binary<CastEffect>(to_binary(CastEffect{.radius = 1e30f, .arc_deg = -1, .life = 9e9f}));
    ASSERT_TRUE(cast);
    EXPECT_EQ(cast->radius, 256);
    EXPECT_EQ(cast->arc_deg, 0);
    EXPECT_EQ(cast->life, 4);
    EXPECT_FALSE(from_binary<CastEffect>(to_binary(CastEffect{.at = {std::nanf(""), 0}})));

    const auto orbital = from_binary<Orbital>(to_binary(Orbital{.count = 1 << 30}));
    ASSERT_TRUE(orbital);
    EXPECT_LE(orbital->count, 24);
    EXPECT_EQ(from_binary<Burst>(to_binary(Burst{.amount = 1 << 30}))->amount, 64);
    EXPECT_EQ(from_binary<Shake>(to_binary(Shake{1e30f}))->amount, 24);
    EXPECT_EQ(from_binary<Hitstop>(to_binary(Hitstop{-1, 1e9f}))->seconds, 1);
}

TEST(HazardFields, damage_the_other_side_four_times_a_second) {
    struct Walker : Body {
        Walker(Side side, Vec2 at) : Body(side) { place = at; }
        void take_damage(const Hit& hit) override { hp -= hit.amount; }
    };
    Stage stage;
    auto add = [&](Side side, Vec2 at) -> Walker& { return stage.add(std::make_unique<Walker>(side, at)); };
    Walker &hunter = add(Side::hunters, {27, 0}), &beside = add(Side::hunters, {29, 0}),
           &creature = add(Side::creatures, {0, 0});
    stage.fields.lay(
        stage,
        {.radius = 28, .seconds = 1, .damage_per_second = 8, .kind = FieldKind::mire, .ignition_cue = false});
    stage.step();
    EXPECT_EQ(hunter.hp, 98);
    EXPECT_TRUE(hunter.has_status(Status::chill));
    for (int i = 0; i < 90; ++i) stage.step();
    EXPECT_EQ(hunter.hp, 92);
    EXPECT_TRUE(stage.fields.all().empty());
    EXPECT_EQ(beside.hp, 100);
    EXPECT_EQ(creature.hp, 100);
}

TEST(HazardFields, do_no_damage_during_their_own_warning) {
    struct Walker : Body {
        Walker() : Body(Side::hunters) {}
        void take_damage(const Hit& hit) override { hp -= hit.amount; }
    };
    Stage stage;
    const Walker& hunter = stage.add(std::make_unique<Walker>());
    stage.fields.lay(stage, {.radius = 28, .seconds = 2, .damage_per_second = 8});
    while (stage.telegraphs.has_danger_warning()) {
        EXPECT_EQ(hunter.hp, 100);
        stage.step();
    }
    stage.step();
    EXPECT_LT(hunter.hp, 100);
}

}
}
