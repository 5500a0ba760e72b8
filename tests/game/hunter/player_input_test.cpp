#include "game/hunter/player_input.hpp"
#include "engine/input/input.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/hunter/hunter.hpp"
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

// A mage with Gloambolt in slot 1 and Unravel in slot 2, without controls on the screen.
class PlayerInputTest : public testing::Test, protected InputListener {
protected:
    PlayerInputTest() {
        for (std::string_view unbound :
             {"slot3", "slot4", "slot5", "slot6", "bestial", "skill2", "mount", "mount_attack", "flask"})
            device.actions.add(unbound);
        auto bind = [&](std::string_view action, std::initializer_list<Binding> bindings) {
            for (const Binding& binding : bindings) device.actions.bind(action, binding);
        };
        bind("slot1", {Key::digit_1, PadButton::left_shoulder});
        bind("slot2", {Key::space});
        bind("attack", {MouseButton::left, Key::digit_4});
        bind("dodge", {MouseButton::right});
        bind("ui_accept", {Key::enter, Key::space, PadButton::a});
        bind("ui_cancel", {Key::escape, PadButton::b});
        bind("move_left", {Key::a});
        bind("move_right", {Key::d});
        bind("move_up", {Key::w});
        bind("move_down", {Key::s});
        HunterBuild::Values& values = build.change();
        values.class_id = "core.class.mage";
        values.learned_nodes = values.skill_loadout = {"gm_gloambolt", "gm_unravel"};
        hunter = &stage.add(std::make_unique<Hunter>(build));
        sheet = sheet_of(*hunter);
        input.point({.at = {50, 0}});
    }
    ~PlayerInputTest() override { settings().display.quickcast = true; }

    void overlay_input(InputEvent& event) override { event.taken |= input.take_early(event); }
    void game_input(InputEvent& event) override {
        const bool points = event.kind == Kind::mouse_button || event.kind == Kind::touch;
        event.taken |= input.take_late(event, points ? std::optional(Vec2(70, 0)) : std::nullopt);
    }
    void send(const InputEvent& event) {
        device.push(event);
        device.deliver(*this);
    }
    void steps(int count = 1) {
        for (int i = 0; i < count; ++i) {
            input.step();
            hunter->intent = intent;
            stage.step();
            sheet = sheet_of(*hunter);
            device.actions.end_step();
        }
    }
    std::size_t shots() const { return stage.friendly_shots.all().size(); }

    Input device;
    HunterBuild build;
    Stage stage;
    Hunter* hunter = nullptr;
    HunterSheet sheet;
    Intent intent;
    PlayerInput input{device.actions, sheet, intent};
};

TEST_F(PlayerInputTest, a_held_key_aims_and_casts_on_release) {
    send(key(Key::digit_1, true));
    steps(3);
    EXPECT_EQ(input.selected_cast_slot(), 0);
    EXPECT_EQ(shots(), 0u);
    send(key(Key::space, true));  // the aim switches to another skill
    send(key(Key::digit_1, false));
    steps();
    EXPECT_EQ(shots(), 0u);
    send(mouse(MouseButton::right, true));  // and is cancelled, without a dodge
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
    send(key(Key::digit_1, true));  // still on cooldown
    EXPECT_EQ(input.skill_deny_flash(0), 1);
    steps(16);
    EXPECT_EQ(input.skill_deny_flash(0), 0);
}

TEST_F(PlayerInputTest, classic_casting_waits_for_a_click_that_is_no_attack) {
    settings().display.quickcast = false;
    send(key(Key::digit_1, true));
    send(key(Key::digit_1, false));
    steps(5);
    EXPECT_EQ(input.selected_cast_slot(), 0);
    EXPECT_EQ(shots(), 0u);
    send(mouse(MouseButton::left, true));
    steps(5);
    EXPECT_EQ(shots(), 1u);  // the skill, but no bolt of the basic attack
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
    EXPECT_LT(input.aim_point().y, -40);
    const std::optional<CastPreview> preview = input.preview(stage.world);
    ASSERT_TRUE(preview);
    EXPECT_EQ(preview->geometry.kind, SkillKind::projectile);
    EXPECT_EQ(preview->requested, input.aim_point());
    send(pad(PadButton::b, true));
    steps();
    EXPECT_FALSE(input.preview(stage.world));
    EXPECT_EQ(input.selected_cast_slot(), -1);
    send(pad(PadButton::left_shoulder, true));
    send(pad(PadButton::a, true));
    steps();
    EXPECT_EQ(shots(), 1u);
    EXPECT_LT(hunter->intent.casts[0].at.y, -40);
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
    EXPECT_EQ(input.selected_cast_slot(), 0);
    send({.kind = Kind::touch, .pressed = true, .finger = 2});
    steps(4);
    EXPECT_EQ(shots(), 1u);
    EXPECT_EQ(hunter->attack_cd(), 0);  // the same tap is also a click
}

TEST_F(PlayerInputTest, with_only_a_keyboard_the_hunter_aims_where_they_walk) {
    auto walk = [&](Key way, int count) {
        send(key(way, true));
        steps(count);
        send(key(way, false));
    };
    walk(Key::s, 2);
    EXPECT_GT(hunter->intent.aim.y, hunter->place.y + 50);  // and not at the pointer
    input.point({.at = {50, 0}, .foe = Vec2(5, 80)});
    steps();
    EXPECT_EQ(hunter->intent.aim, Vec2(5, 80));

    send({.kind = Kind::mouse_move, .moved = {1, 0}});
    walk(Key::s, 30);
    EXPECT_EQ(hunter->intent.aim, Vec2(50, 0));
    steps(170);  // the mouse has been idle long enough
    walk(Key::w, 2);
    EXPECT_EQ(hunter->intent.aim, Vec2(5, 80));
}

TEST_F(PlayerInputTest, the_selected_offer_stays_selected) {
    sheet.offers = {{"go_down", {}}, {"talk", {}}, {"read", {}}};
    EXPECT_EQ(input.offer(0)->key, "go_down");
    input.select_next_offer();
    std::swap(sheet.offers[0], sheet.offers[1]);  // it is the nearest now
    EXPECT_EQ(input.offer(0)->key, "talk");
    EXPECT_EQ(input.offer(2)->key, "read");
    sheet.offers.erase(sheet.offers.begin());
    EXPECT_EQ(input.offer(0)->key, "go_down");
    EXPECT_FALSE(input.offer(2));
}

TEST_F(PlayerInputTest, the_first_offer_stays_while_the_hunter_stands_still) {
    sheet.offers = {{"marn", {}}, {"pip", {}}};
    input.step();
    std::swap(sheet.offers[0], sheet.offers[1]);  // Pip strolls past
    input.step();
    EXPECT_EQ(input.offer(0)->key, "marn");
    sheet.offers[1].key = "travel";  // replaces it
    input.step();
    EXPECT_EQ(input.offer(0)->key, "travel");
    send({.pressed = true, .key = Key::d});
    for (int i = 0; i < 2; ++i) input.step();
    EXPECT_EQ(input.offer(0)->key, "pip");
}

TEST_F(PlayerInputTest, an_offers_touch_button_does_not_change_below_a_finger) {
    auto said = [](std::string_view key) { return SaidText{std::string(key), {}}; };
    auto shown = [&] {
        std::string all;
        for (std::size_t place = 0; place < 3; ++place) {
            const SaidText* offer = input.offer_at(place);
            all += (offer ? offer->key : input.offer_place(place) ? "gone" : "-") + " ";
        }
        return all;
    };
    auto see = [&](std::vector<SaidText> offers) {
        sheet.offers = std::move(offers);
        input.step();
        return shown();
    };
    const std::vector<SaidText> both{said("wenna"), said("hild")};
    EXPECT_EQ(see(both), "wenna hild - ");
    input.select_next_offer();
    EXPECT_EQ(see(both), "hild wenna - ") << "the offer that the key accepts comes first";
    input.select_next_offer();
    see(both);

    input.take_early({.kind = Kind::touch, .pressed = true});
    EXPECT_EQ(see({said("hild")}), "gone hild - ") << "the player may be about to tap it";
    EXPECT_EQ(see({said("tessa"), said("hild")}), "gone hild tessa ");
    for (int i = 0; i < 60; ++i) input.step();
    EXPECT_EQ(shown(), "- hild tessa ");
    EXPECT_EQ(see({said("sable"), said("tessa"), said("hild")}), "sable hild tessa ");
    EXPECT_EQ(see({said("rook"), said("tessa"), said("hild")}), "rook hild tessa ") << "at once";
    see({said("tessa"), said("hild")});
    for (int i = 0; i < 60; ++i) input.step();
    EXPECT_EQ(see({said("wenna"), said("hild")}), "- hild wenna ")
        << "not in the place that is free for long";
}

TEST_F(PlayerInputTest, a_gamepad_button_casts_near_foes_and_accepts_offers_elsewhere) {
    auto casts = [&](bool foes_near, std::string_view skill, const InputEvent& used) {
        sheet.slots[3].skill_id = skill;
        input.point({.foes_near = foes_near});
        input.take_early(used);
        return input.accept_casts();
    };
    const InputEvent pressed = pad(PadButton::y, true);
    EXPECT_TRUE(casts(true, "gm_gloambolt", pressed));
    EXPECT_FALSE(casts(false, "gm_gloambolt", pressed));
    EXPECT_FALSE(casts(true, "", pressed));
    EXPECT_FALSE(casts(true, "gm_gloambolt", key(Key::g, true)));
}

}
}
