/*
 * Casts spells on one set of terrain rules and checks what they leave behind: water, ice, flames,
 * burning craters and whirlwinds. A cast changes the surfaces at once and returns its immediate
 * reactions, while tick lets fire spread and end. Harm therefore has two sources: harm_of reads
 * the reactions of one cast, and harm_at reads what lies on the ground now. The order of casts
 * matters throughout, as each meets what earlier ones left. The last tests cover the form in which
 * burning craters reach guests.
 */
#include "game/world/elemental_terrain_rules.hpp"

#include "engine/records/binary.hpp"

#include <gtest/gtest.h>

#include <limits>

namespace qf {
namespace {

// Bare ground, with grass to the right of 200.
class ElementalTerrainTest : public testing::Test {
protected:
    // Casts at a single point, with no source and with fire allowed everywhere. Tests that need a
    // caster or forbidden ground call the rules directly.
    std::vector<ElementReaction> cast(std::string_view id, Vec2 at, float radius, float damage = 100,
                                      std::span<const Vec2> rocks = {}) {
        return rules.cast({id, {&at, 1}, radius, damage}, rocks, [](Vec2) { return true; });
    }
    // Ticks in steps of a sixtieth, so half a second is 30 ticks.
    void wait(float seconds) {
        for (int i = 0; i < seconds * 60; ++i) rules.tick(1.0f / 60);
    }
    ElementalSurfaces seen() const {
        ElementalSurfaces surfaces;
        rules.show(surfaces);
        return surfaces;
    }
    std::size_t count(SurfaceKind kind) const {
        return static_cast<std::size_t>(std::ranges::count(seen().cells, kind, &Surface::kind));
    }
    float burn_at(Vec2 at) const { return rules.harm_at(at).damage[GroundHarm::flames]; }

    // The rules ask for rain through a function that reads this flag, so a test can change the
    // weather between casts.
    bool raining = false;
    ElementalTerrainRules rules{{[](Vec2 at) { return at.x > 200; }, [this](Vec2) { return raining; }}};
};

TEST_F(ElementalTerrainTest, connected_water_conducts_lightning) {
    EXPECT_TRUE(cast("lightning", {4, 4}, 9).empty()) << "dry ground conducts nothing";
    // The first three puddles are 16 apart with a radius of 9, so they join. The last begins 48
    // further on and stays separate.
    for (float x : {4, 20, 36, 84}) cast("tsunami", {x, 4}, 9);
    const auto struck = cast("lightning", {4, 4}, 9);
    // This place is 36 from the strike, far beyond its radius of 9, so only the water can have
    // carried the damage there.
    EXPECT_GT(ElementalTerrainRules::harm_of(struck, {40, 4}).damage[GroundHarm::lightning], 0);
    EXPECT_EQ(ElementalTerrainRules::harm_of(struck, {84, 4}).damage[GroundHarm::lightning], 0)
        << "a dry gap";
    EXPECT_EQ(ElementalTerrainRules::harm_of(struck, {4, 30}).damage[GroundHarm::lightning], 0) << "the bank";
}

TEST_F(ElementalTerrainTest, spreading_fire_still_belongs_to_its_caster) {
    const Ref<Body> mage{3, 7};
    // An x above 200 is grass, which the fire needs in order to spread.
    const Vec2 at{230, 4};
    rules.cast({.id = "sear", .points = {&at, 1}, .radius = 9, .damage = 100, .source = mage}, {},
               [](Vec2) { return true; });
    const std::size_t lit = count(SurfaceKind::flame);
    wait(2);
    EXPECT_GT(count(SurfaceKind::flame), lit);
    for (const Surface& surface : seen().cells) {
        const GroundHarm harm = rules.harm_at(surface.at);
        // Cells lit later must name the caster too, not only those the spell itself lit.
        EXPECT_TRUE(harm.damage[GroundHarm::flames] == 0 || harm.whose[GroundHarm::flames] == mage);
    }
}

TEST_F(ElementalTerrainTest, fire_boils_water_and_water_extinguishes_fire) {
    cast("tsunami", {4, 4}, 20);
    // However many wet cells boil, a cast yields at most six clouds, and they do no damage
    // themselves.
    const auto steam = cast("sear", {4, 4}, 24);
    EXPECT_GE(steam.size(), 1u);
    EXPECT_LE(steam.size(), 6u);
    for (const ElementReaction& cloud : steam) {
        EXPECT_EQ(cloud.kind, ReactionKind::steam);
        EXPECT_EQ(cloud.damage, 0);
    }
    // The water has boiled away, so nothing is left to conduct.
    EXPECT_TRUE(cast("lightning", {4, 4}, 20).empty());

    EXPECT_GT(count(SurfaceKind::flame), 0u);
    cast("tsunami", {4, 4}, 40);
    EXPECT_EQ(count(SurfaceKind::flame), 0u);
}

TEST_F(ElementalTerrainTest, a_crater_burns_only_on_free_ground_and_after_a_delay) {
    const Vec2 at{4, 4};
    // Fire is allowed only where x is below 12. The place at 14 is 10 from the centre and so
    // inside the crater, but stays free of fire.
    rules.cast({"meteor", {&at, 1}, 18, 100}, {}, [](Vec2 place) { return place.x < 12; });
    EXPECT_EQ(burn_at(at), 0);
    wait(0.5f);
    EXPECT_GT(burn_at(at), 0);
    EXPECT_EQ(burn_at({14, 4}), 0) << "fire mustn't cover that place";
    EXPECT_EQ(burn_at({-20, 4}), 0) << "beyond its edge";

    cast("meteor", {104, 4}, 18);
    cast("frost", {104, 4}, 12);
    // A smothered crater stays in the list; only its burning squares go out.
    ASSERT_EQ(seen().fires.size(), 2u);
    EXPECT_EQ(burn_at({104, 4}), 0);
    EXPECT_GT(burn_at(at), 0) << "frost smothers only what it covers";
    // Ten more craters exceed the limit, and the list stays at max_fires instead of growing.
    for (int i = 0; i < 10; ++i) cast("meteor", {100.0f * static_cast<float>(i), 400}, 18);
    EXPECT_EQ(seen().fires.size(), ElementalSurfaces::max_fires);
}

TEST_F(ElementalTerrainTest, a_whirlwind_throws_rocks_and_spreads_fire) {
    const Vec2 rock{20, 4};
    cast("sear", {4, 4}, 16);
    // The rock is 16 from the centre and within the radius of 28, so it is lifted. The harm of the
    // throw reaches further than the whirlwind, to a place 36 away.
    const auto thrown = cast("tornado", {4, 4}, 28, 100, {&rock, 1});
    EXPECT_EQ(std::ranges::count(thrown, ReactionKind::rock_lift, &ElementReaction::kind), 1);
    EXPECT_GT(ElementalTerrainRules::harm_of(thrown, {40, 4}).damage[GroundHarm::stone_and_wind], 0);
    ASSERT_EQ(seen().vortices.size(), 1u);
    EXPECT_EQ(seen().vortices[0].at, Vec2(4, 4));
    // The whirlwind took up the flames lying under it. The second one below finds none and stays
    // without fire.
    EXPECT_TRUE(seen().vortices[0].fire);
    EXPECT_EQ(count(SurfaceKind::flame), 0u) << "the whirlwind carries them";
    wait(0.5f);
    EXPECT_GT(rules.harm_at({20, 4}).damage[GroundHarm::fire_storm], 0);

    cast("tornado", {400, 4}, 28);
    EXPECT_FALSE(seen().vortices[1].fire);
}

TEST_F(ElementalTerrainTest, fire_spreads_through_grass_unless_it_rains) {
    struct Case {
        float x;
        bool rain, runs;
    };
    // Bare ground and wet grass don't carry the fire; only the dry grass at 400 does. The cases
    // share one set of rules, so each must have burnt out before the next is counted.
    for (const Case& told : {Case{100, false, false}, Case{400, false, true}, Case{700, true, false}}) {
        raining = told.rain;
        cast("sear", {told.x, 4}, 12);
        const std::size_t lit = count(SurfaceKind::flame);
        wait(1.5f);
        EXPECT_EQ(count(SurfaceKind::flame) > lit, told.runs) << told.x;
        wait(15);
        EXPECT_TRUE(rules.empty()) << "everything ends, and burnt grass doesn't burn again";
    }
}

TEST_F(ElementalTerrainTest, frozen_ground_chills_bodies) {
    cast("tsunami", {4, 4}, 20);
    cast("frost", {4, 4}, 20);
    EXPECT_GT(rules.harm_at({4, 4}).chill_s, 0);
    EXPECT_TRUE(cast("lightning", {4, 4}, 20).empty()) << "ice conducts nothing";
    // On ice this spell leaves water that conducts again, whereas on open water it leaves steam
    // and dry ground.
    cast("sear", {4, 4}, 20);
    EXPECT_FALSE(cast("lightning", {4, 4}, 20).empty()) << "it has melted";
}

// --- what peers receive ---

TEST_F(ElementalTerrainTest, guests_see_the_same_burning_craters) {
    cast("meteor", {4, 4}, 18), cast("meteor", {-900, 77}, 512);
    // Frost puts out part of the first crater, so its mask has to survive the transfer as well as
    // its place and size.
    cast("frost", {4, 4}, 9);
    const ElementalSurfaces host = seen();
    const auto guest = from_binary<ElementalSurfaces>(to_binary(host));
    ASSERT_TRUE(guest);
    ASSERT_EQ(guest->fires.size(), 2u);
    for (std::size_t i = 0; i < 2; ++i) {
        const MeteorFire &sent = host.fires[i], &got = guest->fires[i];
        EXPECT_EQ(std::tie(got.at, got.radius, got.seconds), std::tie(sent.at, sent.radius, sent.seconds));
        EXPECT_EQ(std::tie(got.origin, got.size, got.mask), std::tie(sent.origin, sent.size, sent.mask));
    }
}

TEST(MeteorPacket, is_accepted_only_if_all_of_it_is_valid) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    // The numbers are a count, then place, radius, seconds, origin and size, then the mask with 24
    // squares to a number, which a float holds exactly. 5 by 5 squares need two numbers: the top
    // bit of the first is square 23, and the 1 in the second is square 24.
    const std::vector<float> fire{1, 100, 200, 18, 3, 10, 20, 5, 5, 1 << 23, 1};  // two squares burn
    ASSERT_TRUE(meteor_packet::valid(fire));
    EXPECT_TRUE(meteor_packet::valid({}));
    EXPECT_EQ(meteor_packet::encode(meteor_packet::decode(fire)), fire);
    struct Case {
        std::size_t where;
        float number;
    };
    // The count must match the length, and the other numbers must be finite and in range. Radius
    // 512.5 is just too large, and a size has to be whole and above 0.
    for (auto [where, number] : {Case{0, 2},
                                 {0, 9},
                                 {0, -1},
                                 {0, 0.5f},
                                 {0, nan},
                                 {1, nan},
                                 {1, 1.6e7f},
                                 {3, 0},
                                 {3, 512.5f},
                                 {4, nan},
                                 {5, 1e30f},
                                 {7, 0},
                                 {7, 4.5f},
                                 {7, 130}}) {
        std::vector<float> broken = fire;
        broken[where] = number;
        EXPECT_FALSE(meteor_packet::valid(broken)) << number << " at " << where;
        // A broken packet yields no fires at all, not the part before the fault.
        EXPECT_TRUE(meteor_packet::decode(broken).empty());
    }
    EXPECT_FALSE(meteor_packet::valid(std::span(fire).first(10)));
    std::vector<float> cold = fire;
    // Mask numbers are judged less strictly than the rest: the crater is kept but has no burning
    // squares.
    cold[9] = nan, cold.back() = -1;
    const auto fires = meteor_packet::decode(cold);
    ASSERT_EQ(fires.size(), 1u);
    EXPECT_EQ(std::ranges::count(fires[0].mask, true), 0) << "an invalid number means that nothing burns";
}

}
}
