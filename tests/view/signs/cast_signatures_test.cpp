#include "view/signs/cast_signatures.hpp"

#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/stage/happenings.hpp"
#include "game/stage/puppet.hpp"

#include <gtest/gtest.h>

namespace qf {

// The signs of all hunters are shown, also the player's own, but only in a party.
TEST(CastSignatures, shows_the_casts_of_a_party) {
    Offscreen offscreen;
    if (!offscreen) GTEST_SKIP() << "no OpenGL here";
    Renderer renderer;
    Stage stage;
    CastSignatures signs(stage);
    auto come = [&] {
        auto hunter = std::make_unique<Puppet>();
        hunter->side = Side::hunters;
        hunter->show({50, 90}, HunterLook(), 1);
        return stage.add(std::move(hunter)).id();
    };
    auto is_seen = [&] {
        signs.draw(renderer.begin({{100, 100}, {100, 100}}));
        renderer.end();
        const Pixels shown = renderer.read();
        return std::ranges::any_of(shown.rgba, [&](auto byte) { return byte != 0 && byte != 255; });
    };
    const BodyId own = come();
    stage.tell(SlottedSpellCast{own, "gm_gloambolt", {50, 90}});
    EXPECT_FALSE(is_seen());
    come();
    stage.tell(SlottedSpellCast{own, "gm_gloambolt", {50, 90}});
    EXPECT_TRUE(is_seen());
    signs.step(0.5f);
    EXPECT_FALSE(is_seen());
}

}
