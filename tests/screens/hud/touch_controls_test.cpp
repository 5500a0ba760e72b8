#include "screens/hud/touch_controls.hpp"

#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

using Kind = InputEvent::Kind;

// Fingers on a screen, and the events that the game gets from them.
class TouchControlsTest : public testing::Test, public InputListener {
protected:
    TouchControlsTest() {
        for (CastSlot slot : {0, 4}) hunter.slots[static_cast<std::size_t>(slot)].skill_id = "spark";
        for (const char* action : {"attack", "dodge", "slot1", "slot5", "move_left", "move_right", "move_up",
                                   "move_down", "ui_cancel"})
            input.actions.add(action);
    }
    void overlay_input(InputEvent& event) override {
        event.taken |= controls.take(event);
        if (event.kind == Kind::action) heard.push_back(event);
    }
    void finger(int which, Vec2 at, bool lands = true) {
        input.push({.kind = Kind::touch, .pressed = lands, .finger = which, .place = at});
        input.deliver(*this);
    }
    void slide(int which, Vec2 to) {
        input.push({.kind = Kind::drag, .finger = which, .place = to});
        input.deliver(*this);
    }
    void pass(float seconds) {
        controls.frame(seconds);
        input.deliver(*this);
    }
    float held(std::string_view action) const { return input.actions.strength(action); }

    static constexpr Vec2 stick{74, 240}, attack{545, 326}, dodge{601, 326}, slot1{546, 273}, slot2{597, 273};
    Input input;
    HunterSheet hunter;
    std::vector<InputEvent> heard;
    Display display;
    TouchControls controls{input, hunter, display};
};

// As on a phone in landscape format, with two pixels for each of the canvas.
TEST_F(TouchControlsTest, stay_in_reach_beside_a_notch) {
    display.covered = {.left = 88, .right = 88, .bottom = 42};
    for (const auto& [at, action] :
         {std::pair(stick + Vec2(30 + 34, -15), "move_right"), {dodge - Vec2(30, 15), "dodge"}}) {
        finger(1, at);
        EXPECT_EQ(held(action), 1) << action;
        finger(1, at, false);
    }
}

TEST_F(TouchControlsTest, the_game_fills_the_screen_of_a_phone) {
    Display phone({1600, 720}), desktop({1600, 720});
    phone.handheld = true;
    {
        const TouchControls on_phone{input, hunter, phone}, on_desktop{input, hunter, desktop};
        EXPECT_EQ(phone.stretch().canvas, Vec2(800, 360));
        EXPECT_EQ(desktop.stretch().canvas, Vec2(640, 360));
    }
    EXPECT_EQ(phone.stretch().canvas, Vec2(640, 360));
}

TEST_F(TouchControlsTest, two_thumbs_move_and_attack_in_different_directions) {
    finger(1, stick);
    slide(1, stick + Vec2(60, -60));
    EXPECT_NEAR(held("move_right"), 0.707f, 0.01f);
    EXPECT_NEAR(held("move_up"), 0.707f, 0.01f);

    finger(2, attack);
    EXPECT_EQ(held("attack"), 0);  // waits for a pull
    slide(2, attack + Vec2(-34, 0));
    EXPECT_EQ(held("attack"), 1);
    EXPECT_LT(controls.aim()->x, -0.5f);
    EXPECT_NEAR(controls.aim()->y, 0, 0.01f);
    finger(2, attack, false);
    EXPECT_EQ(held("attack"), 0);
    EXPECT_GT(held("move_right"), 0);
}

TEST_F(TouchControlsTest, a_tapped_attack_uses_the_direction_of_the_stick) {
    finger(1, stick);
    slide(1, stick + Vec2(0, 40));
    finger(2, attack);
    pass(0.13f);
    EXPECT_EQ(held("attack"), 1);
    EXPECT_GT(controls.aim()->y, 0.9f);
    finger(2, attack, false);

    heard.clear();
    finger(2, attack);  // a tap is a complete attack
    finger(2, attack, false);
    ASSERT_EQ(heard.size(), 2u);
    EXPECT_TRUE(heard[0].pressed);
    EXPECT_FALSE(heard[1].pressed);
}

TEST_F(TouchControlsTest, nothing_stays_pressed_when_they_are_hidden) {
    finger(1, stick);
    slide(1, stick + Vec2(40, 0));
    finger(2, slot1);
    heard.clear();
    controls.release_all();
    input.deliver(*this);
    for (const char* action : {"move_right", "slot1"}) EXPECT_EQ(held(action), 0) << action;
    ASSERT_EQ(heard.size(), 2u);
    for (const InputEvent& event : heard) EXPECT_TRUE(event.canceled_touch) << event.text;
    EXPECT_FALSE(controls.aim());
    slide(1, stick + Vec2(-40, 0));  // it no longer belongs to the finger that is still there
    EXPECT_EQ(held("move_left"), 0);
}

TEST_F(TouchControlsTest, a_short_tap_only_selects_a_skill_unless_quickcast_is_on) {
    auto tap = [&](float seconds) {
        finger(1, slot1);
        pass(seconds);
        finger(1, slot1, false);
        return heard.back().touch_select_only;
    };
    const DisplaySettings before = settings().display;
    settings().display.touch_quickcast = false;
    EXPECT_TRUE(tap(0.1f));
    EXPECT_FALSE(tap(0.3f));
    settings().display.touch_quickcast = true;
    EXPECT_FALSE(tap(0.1f));
    settings().display = before;
}

TEST_F(TouchControlsTest, a_pull_to_the_edge_of_the_screen_aims_at_full_range) {
    const Vec2 slot5(594, 222);
    finger(1, slot5);
    slide(1, {640 - 5, slot5.y});
    EXPECT_NEAR(controls.aim()->x, 1, 0.001f);
}

TEST_F(TouchControlsTest, only_equipped_skills_have_a_button) {
    display.canvas = {800, 450};
    finger(1, attack + Vec2(160, 90));
    pass(0.2f);
    EXPECT_EQ(held("attack"), 1);
    finger(2, slot2 + Vec2(160, 90));  // an empty slot: the touch goes to the world
    EXPECT_EQ(heard.back().text, "attack");
}

TEST_F(TouchControlsTest, innate_skills_have_buttons) {
    const Vec2 innate(437, 273), rend(378, 273);
    finger(1, rend);
    EXPECT_TRUE(heard.empty()) << "there is none without a stone";
    for (CastSlot slot : {class_slot, bestial_slot})
        hunter.slots[static_cast<std::size_t>(slot)].skill_id = "own";
    for (auto [at, action] : {std::pair(innate, "skill2"), {rend, "bestial"}}) {
        finger(1, at);
        EXPECT_EQ(heard.back().text, action);
        EXPECT_TRUE(heard.back().touch_cast);
        finger(1, at, false);
    }
}

TEST_F(TouchControlsTest, are_hidden_while_a_mouse_is_used) {
    finger(1, stick);
    slide(1, stick + Vec2(40, 0));
    input.push({.kind = Kind::mouse_move, .place = {9, 9}, .moved = {4, 0}});
    input.deliver(*this);
    EXPECT_FALSE(controls.in_use());
    EXPECT_EQ(held("move_right"), 0);
    finger(1, {300, 100});
    EXPECT_TRUE(controls.in_use());
}

}
}
