#include "game/stage/stage.hpp"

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

TEST(Stage, forgets_who_left_and_passes_over_the_dead) {
    Stage stage;
    Stone& first = stage.add(std::make_unique<Stone>());
    Stone& second = stage.add(std::make_unique<Stone>());
    const Ref<Stone> gone = stage.ref(first), stays = stage.ref(second);

    std::vector<BodyId> seen;
    for (Body& body : stage.side(Side::creatures)) {
        seen.push_back(body.id());
        second.dead = true;                    // dies while others are being looked at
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
    EXPECT_EQ(stage.ref(heir).slot, gone.slot);  // its place is used again, but not its name
    EXPECT_EQ(stage.find(gone), nullptr);
}

TEST(Stage, tells_those_who_listen_for_that_kind) {
    Stage stage;
    float felt = 0;
    Connection shakes = stage.hear<Shake>([&](const Shake& shake) { felt += shake.amount; });
    stage.tell(Shake{2, {0, 0}});
    stage.tell(Hitstop{});
    shakes.disconnect();
    stage.tell(Shake{3, {0, 0}});
    EXPECT_EQ(felt, 2);
}

TEST(Intent, reaches_another_machine) {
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

TEST(Telegraphs, the_plain_warning_nearest_to_its_end_gives_way) {
    ProtoTelegraphs warnings;
    std::vector<TelegraphHandle> rings;
    for (int i = 1; i < ProtoTelegraphs::general_cap; ++i)
        rings.push_back(
            warnings.raise({.duration = i == 7 ? 0.5f : 2.0f,
                            .theme = i == 3 ? EnemyMarks::Design::pyre : EnemyMarks::Design::plain}));
    warnings.step(0.25f);
    const TelegraphHandle late = warnings.raise({.duration = 1});
    EXPECT_EQ(warnings.find(rings[6]), nullptr);
    EXPECT_FALSE(warnings.sync(rings[6], {}, 1));
    ASSERT_NE(warnings.find(late), nullptr);
    EXPECT_NE(warnings.find(rings[2]), nullptr);
    warnings.step(3);
    EXPECT_EQ(warnings.active_count(), 0);
}

}
}
