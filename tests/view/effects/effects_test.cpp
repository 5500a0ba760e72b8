#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/program.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/settings/settings.hpp"
#include "game/stage/puppet.hpp"
#include "view/effects/class_cast_fx.hpp"
#include "view/effects/effect.hpp"
#include "view/effects/ribbons.hpp"
#include "view/effects/slam_claims.hpp"
#include "view/effects/stage_effects.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(SlamClaims, shows_only_a_few_of_many_slams_in_full) {
    struct {
        Vec2 at;
        std::uint64_t step;
        bool rich;
    } slams[] = {{{0, 0}, 10, true},   {{40, 0}, 10, false},  {{60, 0}, 10, true}, {{0, 200}, 10, true},
                 {{0, 400}, 10, true}, {{0, 600}, 10, false}, {{0, 0}, 15, false}, {{0, 0}, 16, true}};
    SlamClaims claims;
    for (const auto& [at, step, rich] : slams) EXPECT_EQ(claims.claim(at, step), rich) << at.x << " " << step;
}

TEST(ClassCastFx, a_charge_ends_even_without_a_blow) {
    using Kind = ClassCast::Kind;
    ClassCastFx casts;
    for (BodyId who : {1, 2, 3}) casts.emit_cast({.kind = Kind::mount_charge, .who = who, .life = 1});
    casts.emit_cast({.kind = Kind::mount_impact, .who = 1});
    casts.end_charge_of(2);
    std::vector<std::pair<Kind, BodyId>> left;
    for (const ClassCast& cast : casts.casts().live()) left.emplace_back(cast.kind, cast.who);
    EXPECT_EQ(left, (std::vector<std::pair<Kind, BodyId>>{{Kind::mount_impact, 1}, {Kind::mount_charge, 3}}));
}

TEST(Ribbons, a_trail_ends_with_its_body) {
    Stage stage;
    Body& body = stage.add(std::make_unique<Body>());
    Ribbons ribbons(stage);
    for (int i = 0; i < 3; ++i) ribbons.trail(body, {.life = 5});
    EXPECT_EQ(ribbons.ribbons().count(), 1u);
    body.leave();
    stage.step();
    ribbons.step(0.01f);
    EXPECT_EQ(ribbons.ribbons().count(), 0u);
}

TEST(Ribbons, those_of_a_body_begin_around_it) {
    constexpr Vec2 far_away{-7313, 4021};
    constexpr float radius = 15;
    Stage stage;
    Body& body = stage.add(std::make_unique<Body>());
    body.teleport(far_away);
    Ribbons ribbons(stage);
    ribbons.orbit(2, {.owner = body.id(), .radius = radius}, 1);
    ribbons.step(0.01f);
    for (const Ribbon& ribbon : ribbons.ribbons().live())
        for (Vec2 point : ribbon.spine) EXPECT_NEAR(glm::distance(point, far_away), radius, 0.1f);
}

std::size_t peak_of(const StageEffects& fx, std::string_view pool) {
    const auto pools = fx.pools();
    return std::ranges::find(pools, pool, &StageEffects::Use::name)->peak;
}

TEST(StageEffects, a_crowd_bleeds_little) {
    Stage stage;
    StageEffects fx(stage);
    for (int i = 0; i < 30; ++i)
        stage.tell(WoundContact{.at = {20.0f * static_cast<float>(i), 0}, .direction = {1, 0}});
    EXPECT_EQ(peak_of(fx, "wound drops"), 6u * 6 + 24 * 2);
}

TEST(StageEffects, blades_throw_no_blood_if_it_is_disabled) {
    for (bool blood : {true, false}) {
        settings().display.show_blood = blood;
        Stage stage;
        StageEffects fx(stage);
        stage.tell(BladeArc{.reach = 40, .guise = Guise::drops});
        EXPECT_EQ(peak_of(fx, "sparks") > 0, blood);
    }
    settings().display.show_blood = true;
}

TEST(StageEffects, shots_have_trails_only_at_higher_quality) {
    for (const auto& [intensity, trails] : {std::pair(0.44f, 0u), {0.45f, 1u}}) {
        Stage stage;
        stage.add(std::make_unique<Puppet>()).show({0, 0}, ShotLook(), 1);
        StageEffects fx(stage);
        fx.set_quality({intensity});
        fx.step(0.01f);
        EXPECT_EQ(peak_of(fx, "ribbons"), trails) << intensity;
    }
}

TEST(StageEffects, a_distant_fight_takes_no_places_in_pools) {
    Stage stage;
    StageEffects fx(stage);
    fx.set_visible_area({{0, 0}, {640, 360}});
    for (int i = 0; i < 30; ++i) stage.tell(HitSpark{{5000, 0}});
    EXPECT_EQ(peak_of(fx, "contacts"), 0u);
    stage.tell(HitSpark{{-100, 0}});  // it may reach into the picture
    EXPECT_EQ(peak_of(fx, "contacts"), 1u);
}

// Every arrow of a volley comes down on the struck ground, and stands there.
TEST(Effects, the_arrows_of_a_volley_land_on_the_struck_ground) {
    constexpr float lands_s = 0.6f, radius = 50;
    Effect rain = volley({100, 100}, radius, 40, lands_s);
    EXPECT_FALSE(rain.arrow(0));
    rain.age = lands_s + 0.5f;
    for (int i = 0; i < 40; ++i) {
        const std::optional<Effect> arrow = rain.arrow(i);
        ASSERT_TRUE(arrow);
        EXPECT_TRUE(arrow->on_ground);
        EXPECT_LT(glm::distance(arrow->at, rain.at), radius);
    }
}

// Exactly the struck ground is painted: nothing beyond the radius or beside the arc of a sweep. The rim is
// visible from the first frame on.
TEST(Effects, broken_ground_stays_within_the_area_of_the_blow) {
    Offscreen offscreen;
    if (!offscreen) GTEST_SKIP() << "no OpenGL";
    constexpr Vec2 middle{100, 100};
    constexpr float radius = 60, half_arc = 0.8f;
    Renderer renderer;
    const Program program("effects");
    for (bool sweep : {false, true})
        for (float style : {0.0f, 1.0f})
            for (float age : {0.0f, 0.1f, 0.35f, 0.7f, 0.95f}) {
                Effect ground = sweep ? broken_ground(Footprint::sector(middle, {1, 0}, radius, 2 * half_arc))
                                      : broken_ground(middle, radius);
                ground.style = style;
                ground.age = age * ground.life;
                const Quad quad = ground.quad();
                renderer.begin({.window = {200, 200}, .canvas = {200, 200}}).quads(program, {&quad, 1});
                renderer.end();
                const Pixels shown = renderer.read();
                int beyond = 0;
                for (int y = 0; y < 200; ++y)
                    for (int x = 0; x < 200; ++x) {
                        const Vec2 away = Vec2(x, y) + 0.5f - middle;
                        const bool struck =
                            glm::length(away) < radius + 0.5f &&
                            (!sweep || std::abs(angle_of(away)) < half_arc + 0.03f || glm::length(away) < 4);
                        const Color pixel = shown.at(x, y);
                        if (!struck && pixel.r + pixel.g + pixel.b > 0) ++beyond;
                    }
                EXPECT_EQ(beyond, 0) << sweep << " " << style << " " << age;
                const Color rim = shown.at(158, 100);
                if (age == 0) {
                    EXPECT_GT(rim.r + rim.g + rim.b, 1) << sweep << " " << style;
                }
            }
}

}
}
