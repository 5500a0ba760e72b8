#include "game/hunter/player_input.hpp"
#include "game/builds/proto_build.hpp"
#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

using Kind = InputEvent::Kind;

InputEvent key(Key code, bool pressed) { return {.kind = Kind::key, .pressed = pressed, .key = code}; }
InputEvent mouse(MouseButton button, bool pressed) {
    return {.kind = Kind::mouse_button, .pressed = pressed, .button = button};
}
InputEvent pad(PadButton button, bool pressed) {
    return {.kind = Kind::pad_button, .pressed = pressed, .pad_button = button};
}

// A mage with Gloambolt in slot 1, Unravel in slot 2, and a player before a screen.
class PlayerInputTest : public testing::Test {
protected:
    PlayerInputTest() {
        for (std::string_view unbound :
             {"slot3", "slot4", "slot5", "slot6", "bestial", "skill2", "mount", "mount_attack", "flask"})
            actions.add(unbound);
        actions.add("slot1", std::array<Binding, 1>{Key::digit_1});
        actions.add("slot2", std::array<Binding, 1>{Key::space});
        actions.add("attack", std::array<Binding, 1>{MouseButton::left});
        actions.add("dodge", std::array<Binding, 1>{MouseButton::right});
        actions.add("ui_accept", std::array<Binding, 3>{Key::enter, Key::space, PadButton::a});
        actions.add("ui_cancel", std::array<Binding, 2>{Key::escape, PadButton::b});
        actions.add("move_left", std::array<Binding, 1>{Key::a});
        actions.add("move_right", std::array<Binding, 1>{Key::d});
        actions.add("move_up", std::array<Binding, 1>{Key::w});
        actions.add("move_down", std::array<Binding, 1>{Key::s});
        ProtoBuild::Values& values = build.change();
        values.class_id = "core.class.mage";
        values.learned_nodes = values.skill_loadout = {"gm_gloambolt", "gm_unravel"};
        hunter = &stage.add(std::make_unique<ProtoPlayer>(build));
        input.point({.at = {50, 0}});
    }
    ~PlayerInputTest() override { settings().display.quickcast = true; }

    void send(const InputEvent& event) {
        const bool taken = input.take_early(event, *hunter);
        if (!taken) actions.take(event);
        if (!taken)
            input.take_late(event, *hunter,
                            event.kind == Kind::mouse_button ? std::optional(Vec2(70, 0)) : std::nullopt);
    }
    void steps(int count = 1) {
        for (int i = 0; i < count; ++i) {
            input.step(*hunter);
            stage.step();
            actions.end_step();
        }
    }
    std::size_t shots() const { return stage.friendly_shots.all().size(); }

    Actions actions;
    ProtoBuild build;
    Stage stage;
    PlayerInput input{actions};
    ProtoPlayer* hunter = nullptr;
};

TEST_F(PlayerInputTest, a_held_key_aims_and_casts_when_let_go) {
    send(key(Key::digit_1, true));
    steps(3);
    EXPECT_EQ(input.selected_cast_slot(*hunter), 0);
    EXPECT_EQ(shots(), 0u);
    send(key(Key::space, true));  // the aim moves on to another skill
    send(key(Key::digit_1, false));
    steps();
    EXPECT_EQ(shots(), 0u);
    send(mouse(MouseButton::right, true));  // and is given up, without a dodge
    steps();
    send(key(Key::space, false));
    steps();
    EXPECT_EQ(hunter->cast_slot_cd(1), 0);
    EXPECT_EQ(hunter->dodge.charges(), 3);

    send(key(Key::digit_1, true));
    send(key(Key::digit_1, false));
    steps();
    EXPECT_EQ(shots(), 1u);
    EXPECT_GT(hunter->cast_slot_cd(0), 1);
    send(key(Key::digit_1, true));  // still cooling
    EXPECT_EQ(input.skill_deny_flash(0), 1);
    steps(16);
    EXPECT_EQ(input.skill_deny_flash(0), 0);
}

TEST_F(PlayerInputTest, classic_casting_waits_for_a_click_that_strikes_nothing_else) {
    settings().display.quickcast = false;
    send(key(Key::digit_1, true));
    send(key(Key::digit_1, false));
    steps(5);
    EXPECT_EQ(input.selected_cast_slot(*hunter), 0);
    EXPECT_EQ(shots(), 0u);
    send(mouse(MouseButton::left, true));
    steps(5);
    EXPECT_EQ(shots(), 1u);  // the skill, and no bolt of the basic attack
    EXPECT_EQ(hunter->attack_cd(), 0);
    send(mouse(MouseButton::left, false));
    send(mouse(MouseButton::left, true));
    steps();
    EXPECT_EQ(shots(), 2u);
}

TEST_F(PlayerInputTest, a_gamepad_aims_with_its_right_stick) {
    settings().display.quickcast = false;
    send(pad(PadButton::left_shoulder, true));
    send({.kind = Kind::pad_axis, .axis = PadAxis::right_y, .amount = -0.65f});
    send({.kind = Kind::pad_axis, .axis = PadAxis::left_x, .amount = 1});
    steps();
    EXPECT_GT(hunter->place.x, 0);
    EXPECT_LT(input.aim_point(*hunter).y, -40);
    const std::optional<CastPreview> preview = input.preview(*hunter);
    ASSERT_TRUE(preview);
    EXPECT_EQ(preview->geometry.kind, SkillKind::projectile);
    EXPECT_EQ(preview->requested, input.aim_point(*hunter));
    send(pad(PadButton::b, true));
    steps();
    EXPECT_FALSE(input.preview(*hunter));
    EXPECT_EQ(input.selected_cast_slot(*hunter), -1);
    send(pad(PadButton::left_shoulder, true));
    send(pad(PadButton::a, true));
    steps();
    EXPECT_EQ(shots(), 1u);
    EXPECT_LT(static_cast<ProtoPlayer*>(hunter)->intent.casts[0].at.y, -40);
}

TEST_F(PlayerInputTest, a_tap_on_a_touch_button_selects_and_a_tap_on_the_field_casts) {
    settings().display.quickcast = false;
    InputEvent button{.kind = Kind::action,
                      .pressed = true,
                      .device = InputEvent::emulated,
                      .amount = 1,
                      .text = "slot1",
                      .touch_cast = true};
    send(button);
    button.pressed = false;
    button.touch_select_only = true;
    send(button);
    steps(2);
    EXPECT_EQ(input.selected_cast_slot(*hunter), 0);
    send({.kind = Kind::touch, .pressed = true, .finger = 2});
    InputEvent click = mouse(MouseButton::left, true);  // which the platform makes of the same tap
    click.device = InputEvent::emulated;
    send(click);
    steps(4);
    EXPECT_EQ(shots(), 1u);
    EXPECT_EQ(hunter->attack_cd(), 0);
}

TEST_F(PlayerInputTest, the_click_that_closed_a_panel_is_no_attack) {
    input.resume_gameplay_input();
    InputEvent click = mouse(MouseButton::left, true);
    actions.take(click);  // taken by the panel: the game never saw it
    click.pressed = false;
    actions.take(click);
    steps();
    EXPECT_EQ(shots(), 0u);
    send(mouse(MouseButton::left, true));
    steps();
    EXPECT_EQ(shots(), 1u);
}

TEST(CastInput, NamesSlotsAsTheDeviceInUseDoes) {
    Actions actions;
    const KeyBindings keys(actions, "no such folder/keys.cfg");
    CastInput input(actions);
    auto labels = [&] {
        return input.slot_key_label(0, keys) + ' ' + input.slot_key_label(4, keys) + ' ' +
               input.slot_key_label(class_slot, keys);
    };
    EXPECT_EQ(labels(), "1 E H");
    input.observe(pad(PadButton::a, true));
    EXPECT_EQ(labels(), "LB ↑ ←");
    input.observe({.kind = Kind::touch, .pressed = true});
    EXPECT_EQ(labels(), "1 5 7");
    input.observe(key(Key::w, true));
    EXPECT_EQ(labels(), "1 E H");
}

}
}
