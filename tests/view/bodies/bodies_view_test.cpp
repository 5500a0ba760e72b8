#include "view/bodies/bodies_view.hpp"

#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/stage/puppet.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

// With a shadow only below its middle, a dragon would seem to float.
TEST(BodiesView, a_dragon_has_a_shadow_under_each_paw) {
    constexpr Vec2 feet{200, 200}, size{400, 300};
    Offscreen offscreen;
    Renderer renderer;
    CreatureLook dragon;
    dragon.body.anim.wear(frame_set("thundercrest_wyrm"));
    ASSERT_TRUE(place_boss_sprite(dragon.body.place, dragon.body.anim.set(), 40));
    auto picture = [&](float shadow) {
        dragon.shadow.alpha = shadow;
        Stage stage;
        stage.add(std::make_unique<Puppet>()).show(feet, dragon, 1);
        BodiesView bodies(stage, nullptr);
        bodies.shows_plates = false;
        Canvas& canvas = renderer.begin({.window = size, .canvas = size}, Color(0x8090a0));
        bodies.draw(canvas, {{0, 0}, size}, 1);
        renderer.end();
        return renderer.read();
    };
    const Pixels with = picture(1), without = picture(0);
    const FrameSet& set = *dragon.body.anim.set();
    ASSERT_EQ(dragon.body.anim.body()->paws.size(), 4u);
    for (const BodyPoint& paw : dragon.body.anim.body()->paws) {
        const Vec2i at(feet + dragon.body.transform()(Vec2(*set.root) + Vec2(paw) - set.size() / 2.0f));
        int darker = 0;
        for (int y = -6; y <= 6; ++y)
            for (int x = -14; x <= 14; ++x)
                darker += with.at(at.x + x, at.y + y).r < without.at(at.x + x, at.y + y).r;
        EXPECT_GT(darker, 20) << paw.x << " " << paw.y;
    }
}

// Ids are the same on all machines of a party. The two used here breathe alike.
TEST(BodiesView, common_creatures_look_different_by_their_id) {
    constexpr Vec2 feet{50, 70}, size{100, 100};
    Offscreen offscreen;
    Renderer renderer;
    auto picture = [&](BodyId id, CreatureRank rank) {
        CreatureLook look;
        look.body.anim.wear(sprites::creature_frames("stalker"));
        look.tag.edit().rank = rank;
        Stage stage;
        stage.add(std::make_unique<Puppet>(), id).show(feet, look, 1);
        BodiesView bodies(stage, nullptr);
        bodies.shows_plates = false;
        Canvas& canvas = renderer.begin({.window = size, .canvas = size}, Color(0x8090a0));
        bodies.draw(canvas, {{0, 0}, size}, 1);
        renderer.end();
        return renderer.read().rgba;
    };
    EXPECT_EQ(picture(7, CreatureRank::regular), picture(7, CreatureRank::regular));
    EXPECT_NE(picture(7, CreatureRank::regular), picture(23, CreatureRank::regular));
    EXPECT_EQ(picture(7, CreatureRank::boss), picture(23, CreatureRank::boss));
}

}
}
