#include "view/bodies/own_hunter.hpp"

#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/hunter/dressing.hpp"
#include "game/stage/puppet.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/kit/depths.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

class OwnHunterTest : public testing::Test {
protected:
    static constexpr int side = 100;
    static constexpr Vec2 feet{50, 75};
    static constexpr Color ground{0x405060};

    template <class Draw>
    Pixels picture(const Draw& draw) {
        Canvas& canvas = renderer.begin({.window = {side, side}, .canvas = {side, side}}, ground);
        draw(canvas);
        renderer.end();
        return renderer.read();
    }
    Pixels in_the_world(const HunterLook& look, const own_hunter::Hidden& hidden = {},
                        std::optional<float> wall_foot = {}, bool is_own = true) {
        Stage stage;
        Puppet& hunter = stage.add(std::make_unique<Puppet>());
        hunter.show(feet, look, 1);
        BodiesView bodies(stage, nullptr);
        if (is_own) bodies.own_hunter = hunter.id();
        bodies.hidden_hunters[hunter.id()] = hidden;
        return picture([&](Canvas& canvas) {
            bodies.draw(canvas, {{0, 0}, {side, side}}, 1);
            if (!wall_foot) return;
            canvas.depth(depth::bodies, *wall_foot);
            canvas.rect({{0, 0}, {side, side}}, ground);
        });
    }
    Pixels alone(const HunterLook& look) {
        return picture([&](Canvas& canvas) { dressed_hunter::draw(canvas, look, feet, {}); });
    }
    static HunterLook rider() {
        HunterLook look = standing_hunter({});
        look.mount.emplace().anim = AnimState(frame_set("gloam_eagle"));
        return look;
    }
    static int strongest_change(const Pixels& a, const Pixels& b) {
        int most = 0;
        for (std::size_t i = 0; i < a.rgba.size(); ++i)
            most = std::max(most, std::abs(a.rgba[i] - b.rgba[i]));
        return most;
    }

    Offscreen offscreen;
    Renderer renderer;
};

// The body is painted twice, which must not darken what hunters wear in front of it.
TEST_F(OwnHunterTest, shows_everything_that_they_wear) {
    WornLook plain, worn;
    worn.armor.prestige = {"lamplighter_lens"};
    const int seen =
        strongest_change(in_the_world(standing_hunter(worn)), in_the_world(standing_hunter(plain)));
    const int painted = strongest_change(alone(standing_hunter(worn)), alone(standing_hunter(plain)));
    EXPECT_GT(seen, 0.9f * static_cast<float>(painted));
}

// The outline bleaches neither the hunter nor their mount.
TEST_F(OwnHunterTest, keeps_every_colour_inside_its_outline) {
    const Pixels empty = picture([](Canvas&) {}), seen = in_the_world(rider());
    for (float crowd : {0.03f, 0.11f, 0.5f}) {
        const Pixels outlined = in_the_world(rider(), {.in_crowd = crowd});
        int painted = 0, bleached = 0;
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                if (seen.at(x, y) == empty.at(x, y)) continue;
                ++painted;
                bleached += outlined.at(x, y).r > seen.at(x, y).r + 0.03f;
            }
        EXPECT_GT(painted, 500);
        EXPECT_LT(bleached, painted / 10) << crowd;
    }
}

TEST_F(OwnHunterTest, is_drawn_over_walls_while_flying) {
    HunterLook look = rider();
    const Pixels walking = in_the_world(look, {}, side);
    look.airborne = true;
    EXPECT_GT(strongest_change(walking, in_the_world(look, {}, side)), 60);
    EXPECT_LT(strongest_change(in_the_world(look), in_the_world(look, {}, side)), 60);
}

TEST_F(OwnHunterTest, is_covered_by_a_fence_unless_hard_to_find) {
    const Pixels empty = picture([](Canvas&) {});
    const HunterLook look = standing_hunter({});
    for (bool is_own : {true, false}) {
        const auto seen = [&](const own_hunter::Hidden& hidden, float wall_foot) {
            return strongest_change(empty, in_the_world(look, hidden, wall_foot, is_own)) > 60;
        };
        EXPECT_TRUE(seen({}, feet.y + 1)) << is_own;
        EXPECT_TRUE(seen({.fenced = 1}, feet.y - 1)) << is_own;
        EXPECT_FALSE(seen({.fenced = 1}, feet.y + 1)) << is_own;
        EXPECT_TRUE(seen({.in_crowd = 1, .fenced = 1}, feet.y + 1)) << is_own;
        EXPECT_TRUE(seen({.behind = 1, .fenced = 1}, feet.y + 1)) << is_own;
    }
}

// Their own companion is large enough to cover them, too.
TEST_F(OwnHunterTest, is_opaque_over_a_body_while_two_foes_are_near) {
    const auto chest = [&](std::optional<float> foot) {
        return in_the_world(standing_hunter({}), {.in_crowd = 0.05f}, foot).at(50, 62);
    };
    EXPECT_EQ(chest(feet.y + 1), chest({}));
}

// Two classes may look different only where no stone covers them.
TEST_F(OwnHunterTest, is_covered_by_the_stones_that_bury_them) {
    HunterLook reaver = standing_hunter({}), mage = standing_hunter({.class_id = "core.class.mage"});
    reaver.burial_left = mage.burial_left = 1;
    const Pixels one = in_the_world(reaver), other = in_the_world(mage);
    for (int aside : {-8, -5, 5, 8})
        EXPECT_EQ(one.at(static_cast<int>(feet.x) + aside, 72),
                  other.at(static_cast<int>(feet.x) + aside, 72))
            << aside;
}

}
}
