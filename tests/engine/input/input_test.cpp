/*
 * Pushes events into an Input and checks the order in which they reach the overlay, control and
 * game passes, and what they do to the actions. The Listener notes each visit and lets a test take
 * events. Input::push() only queues them, and deliver() then runs the passes, adding events such
 * as an emulated mouse or a pan made from fingers.
 */
#include "engine/input/input.hpp"

#include <gtest/gtest.h>

using namespace qf;
using Kind = InputEvent::Kind;

// Records which events reach which pass, and takes those that a test wants taken.
struct Listener : InputListener {
    std::vector<std::string> seen;
    std::function<bool(std::string_view pass, const InputEvent&)> takes = [](auto...) { return false; };

    void see(std::string_view pass, InputEvent& event) {
        // at() throws for a kind that is not listed, so a new kind that reaches the listener needs
        // an entry here.
        static const std::map<Kind, std::string> names{
            {Kind::key, "key"},     {Kind::mouse_button, "mouse"}, {Kind::mouse_move, "move"},
            {Kind::touch, "touch"}, {Kind::drag, "drag"},          {Kind::action, "action"},
            {Kind::pan, "pan"},     {Kind::magnify, "magnify"}};
        seen.push_back(std::string(pass) + " " + names.at(event.kind));
        // The answer is stored in the event itself, where Input can see it before the next pass.
        // The visit was recorded first, so a taken event also appears in the list.
        event.taken = takes(pass, event);
    }
    void overlay_input(InputEvent& event) override { see("overlay", event); }
    void control_input(InputEvent& event) override { see("control", event); }
    void game_input(InputEvent& event) override { see("game", event); }
};

static InputEvent touch(int finger, bool pressed, Vec2 place = {0, 0}) {
    return {.kind = Kind::touch, .pressed = pressed, .finger = finger, .place = place};
}

struct InputTest : testing::Test {
    Input input;
    Listener listener;
    void SetUp() override {
        input.actions.add("attack", std::array{Binding(Key::x), Binding(MouseButton::left)});
    }
    // Delivers everything queued so far and not just this event. The list is cleared first, so it
    // holds only the visits of this delivery.
    std::vector<std::string> show(InputEvent event) {
        listener.seen.clear();
        input.push(std::move(event));
        input.deliver(listener);
        return listener.seen;
    }
};

using Lines = std::vector<std::string>;

TEST_F(InputTest, a_taken_event_goes_no_further) {
    EXPECT_EQ(show({.pressed = true, .key = Key::x}), (Lines{"overlay key", "control key", "game key"}));
    EXPECT_TRUE(input.actions.held("attack"));
    listener.takes = [](auto pass, auto&) { return pass == "control"; };
    // The control takes the release, so the game doesn't see it, but the action still ends. A
    // press that is taken, as below, doesn't start one.
    EXPECT_EQ(show({.pressed = false, .key = Key::x}), (Lines{"overlay key", "control key"}));
    EXPECT_FALSE(input.actions.held("attack")) << "a control must not block the release of a key";
    show({.pressed = true, .key = Key::x});
    EXPECT_FALSE(input.actions.held("attack"));
}

TEST_F(InputTest, a_finger_also_acts_as_an_emulated_mouse) {
    int device = 0;
    listener.takes = [&](auto, const InputEvent& event) {
        if (event.kind == Kind::mouse_button) device = event.device;
        return false;
    };
    // The touch and its mouse event go through each pass together, touch first, instead of one
    // after the other through all passes.
    EXPECT_EQ(show(touch(4, true, {30, 40})), (Lines{"overlay touch", "overlay mouse", "control touch",
                                                     "control mouse", "game touch", "game mouse"}));
    EXPECT_EQ(device, InputEvent::emulated);
    EXPECT_EQ(input.pointer(), Vec2(30, 40));
    EXPECT_TRUE(input.actions.held("attack"));
    // Three visits are one touch in three passes. With a mouse event there would be six.
    EXPECT_EQ(show(touch(5, true)).size(), 3u) << "a second finger is not a second mouse";
    show(touch(4, false));
    EXPECT_FALSE(input.actions.held("attack"));
}

TEST_F(InputTest, a_finger_on_the_stick_does_not_act_as_a_mouse) {
    // Taking the touch in the first pass also prevents the mouse event that would have been made
    // from it.
    listener.takes = [](auto pass, const InputEvent& event) {
        return pass == "overlay" && event.kind == Kind::touch;
    };
    EXPECT_EQ(show(touch(1, true)), Lines{"overlay touch"});
    EXPECT_FALSE(input.actions.held("attack"));
    listener.takes = [](auto...) { return false; };
    // Nothing takes events any more, but this finger began as a taken one and still makes no mouse
    // movement.
    EXPECT_EQ(show({.kind = Kind::drag, .finger = 1}).size(), 3u);
    EXPECT_EQ(show(touch(2, true)).size(), 6u) << "the next finger may be the mouse";
}

TEST_F(InputTest, events_sent_on_the_players_behalf_follow_their_cause) {
    // send() is called in the middle of a delivery. The new event must come right after the touch
    // that caused it and before the key that was already waiting.
    listener.takes = [this](auto pass, const InputEvent& event) {
        if (pass != "overlay" || event.kind != Kind::touch) return false;
        input.send({.kind = Kind::action, .pressed = true, .text = "attack", .touch_cast = true});
        return true;
    };
    // This is only queued. show() delivers it together with the key that it pushes.
    input.push(touch(1, true));
    EXPECT_EQ(show({.pressed = true, .key = Key::y}),
              (Lines{"overlay touch", "overlay action", "control action", "game action", "overlay key",
                     "control key", "game key"}));
    EXPECT_TRUE(input.actions.held("attack"));
}

TEST_F(InputTest, two_free_fingers_pan_and_magnify) {
    show(touch(1, true, {100, 100}));
    show(touch(2, true, {200, 100}));
    float factor = 0;
    Vec2 moved{0, 0};
    listener.takes = [&](auto, const InputEvent& event) {
        if (event.kind == Kind::magnify) factor = event.amount;
        if (event.kind == Kind::pan) moved = event.moved;
        return false;
    };
    show({.kind = Kind::drag, .finger = 2, .place = {250, 100}});
    // The fingers were 100 apart and are now 150 apart, which gives 1.5. Their middle went from x
    // 150 to 175, so the pan is 25 although one finger moved by 50.
    EXPECT_FLOAT_EQ(factor, 1.5f);
    EXPECT_EQ(moved, Vec2(25, 0));
}
