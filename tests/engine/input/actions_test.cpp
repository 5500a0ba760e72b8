/*
 * Feeds input events to an Actions object and asks it about one action, "attack", which the
 * fixture binds to a key, a mouse button and a trigger. Events change the state through take(),
 * and end_step() closes a step and clears what was just pressed.
 */
#include "engine/input/actions.hpp"

#include <gtest/gtest.h>

using namespace qf;

// The kind is left at its default, which take() has to understand as a key.
static InputEvent key(Key key, bool pressed) {
    InputEvent event;
    event.key = key;
    event.pressed = pressed;
    return event;
}

struct ActionsTest : testing::Test {
    Actions actions;
    void SetUp() override {
        actions.add("attack", std::array{Binding(Key::x), Binding(MouseButton::left),
                                         Binding(PadAxis::right_trigger, 1)});
    }
};

TEST_F(ActionsTest, a_short_press_between_two_steps_is_not_lost) {
    actions.take(key(Key::x, true));
    actions.take(key(Key::x, false));
    // Press and release both arrive before end_step(), so the press must be remembered apart from
    // the held state, which is already false.
    EXPECT_TRUE(actions.just_pressed("attack"));
    EXPECT_FALSE(actions.held("attack"));
    actions.end_step();
    EXPECT_FALSE(actions.just_pressed("attack"));
}

TEST_F(ActionsTest, an_action_ends_when_its_last_input_is_released) {
    actions.take(key(Key::x, true));
    InputEvent trigger{.kind = InputEvent::Kind::pad_axis, .axis = PadAxis::right_trigger, .amount = 0.8f};
    actions.take(trigger);
    actions.take(key(Key::x, false));
    EXPECT_FLOAT_EQ(actions.strength("attack"), 0.8f);
    // 0.1 is not zero but counts as released, so a trigger that doesn't return fully can't keep
    // the action going.
    trigger.amount = 0.1f;
    actions.take(trigger);
    EXPECT_FALSE(actions.held("attack"));
}

TEST_F(ActionsTest, rebinding_releases_the_old_key) {
    actions.take(key(Key::x, true));
    // The key is still down. Its later release would no longer match a binding, so unbind() itself
    // has to end the action.
    actions.unbind("attack", Key::x);
    EXPECT_FALSE(actions.held("attack"));
    actions.bind("attack", Key::y);
    actions.take(key(Key::x, true));
    EXPECT_FALSE(actions.held("attack"));
    actions.take(key(Key::y, true));
    EXPECT_TRUE(actions.held("attack"));
}

TEST_F(ActionsTest, can_be_pressed_by_name) {
    actions.take({.kind = InputEvent::Kind::action, .pressed = true, .text = "attack"});
    EXPECT_TRUE(actions.held("attack"));
    // An unknown name is ignored and doesn't create an action.
    actions.press("no such action");
    EXPECT_FALSE(actions.held("no such action"));
    actions.release_all();
    EXPECT_FALSE(actions.held("attack"));
}
