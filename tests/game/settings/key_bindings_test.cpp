#include "game/settings/key_bindings.hpp"

#include "tests/game/session/folder.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace qf;

namespace {

using Keys = SkillKeys;
constexpr Keys default_keys{Key::digit_1, Key::digit_2, Key::digit_3, Key::q, Key::e, Key::space};

class KeysTest : public testing::Test {
protected:
    static std::string code(Key key) { return std::to_string(int(key)); }
    static std::string codes(std::initializer_list<Key> keys) {
        std::string text = "[";
        for (Key key : keys) text += (text.size() > 1 ? ", " : "") + code(key);
        return text + "]";
    }
    void write(const std::string& lines) { files::write(file, "[keyboard]\n" + lines); }
    KeyBindings start() { return KeyBindings(actions = Actions(), file); }
    bool pressed_by(std::string_view action, Key key) {
        InputEvent event{.pressed = true, .key = key};
        return actions.matches(event, action);
    }

    TestFolder folder;
    files::Path file = folder.path / "skill_keys.cfg";
    Actions actions;
};

TEST_F(KeysTest, without_a_file_keys_have_defaults_and_nothing_is_written) {
    KeyBindings keys = start();
    EXPECT_EQ(keys.keys().skills, default_keys);
    EXPECT_TRUE(pressed_by("slot4", Key::q));
    EXPECT_TRUE(pressed_by("attack", Key::digit_4));
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST_F(KeysTest, labels_match_the_device_in_use) {
    const KeyBindings keys = start();
    auto told = [&] {
        return fmt::format("{} | {} | {} | {} | {}", keys.labels("attack"), keys.labels("dodge"),
                           keys.label("capture"), keys.label("skill2"), keys.skill_labels());
    };
    EXPECT_EQ(told(), "Click / 4 | Shift / right click | F | H | 1 / 2 / 3 / Q / E / Space");
    actions.use(InputDevice::pad);
    EXPECT_EQ(told(), "RT | B | Press right stick | ← | LB / RB / X / Y / ↑ / ↓");
    actions.use(InputDevice::touch);
    EXPECT_EQ(told(), " |  | SNARE |  | 1 / 2 / 3 / 4 / 5 / 6");
}

TEST_F(KeysTest, files_of_version_1_are_converted) {
    struct Case {
        std::string stored;
        Keys loaded;
    };
    const Case cases[]{
        {codes({Key::digit_1, Key::digit_2, Key::digit_3, Key::digit_4, Key::digit_5, Key::digit_6}),
         default_keys},
        {codes({Key::digit_7, Key::digit_1, Key::digit_3, Key::digit_4, Key::x, Key::digit_6}),
         {Key::digit_7, Key::digit_1, Key::digit_3, Key::q, Key::e, Key::space}},
    };
    for (const Case& c : cases) {
        write("skill_slots=" + c.stored + "\n");
        EXPECT_EQ(start().keys().skills, c.loaded) << c.stored;
        EXPECT_NE(files::read(file)->find("version=2"), std::string::npos);
    }
}

TEST_F(KeysTest, invalid_keys_in_a_file_are_replaced_by_defaults) {
    for (const std::string& slots :
         {std::string("[1, 2]"), std::string("\"keys\""), std::string("[1e300, 5, 6, 7, 8, 9]"),
          codes({Key::q, Key::q, Key::e, Key::y, Key::u, Key::i}),
          codes({Key::w, Key::q, Key::e, Key::y, Key::u, Key::i})}) {
        write("version=2\nskill_slots=" + slots + "\nattack_key=" + code(Key::q) + "\n");
        EXPECT_EQ(start().keys(), CombatKeys()) << slots;
    }
}

TEST_F(KeysTest, rebound_keys_survive_a_restart) {
    KeyBindings keys = start();
    int told = 0;
    Connection told_of = keys.labels_changed.connect([&] { ++told; });
    EXPECT_TRUE(keys.rebind_skill_key(4, Key::space)) << "exchanged with the last slot";
    EXPECT_EQ(keys.skill_key_label(5), "E");
    EXPECT_TRUE(keys.rebind_attack_key(Key::none));
    EXPECT_EQ(keys.attack_key_label(), "");
    EXPECT_TRUE(keys.rebind_skill_key(3, Key::digit_4));
    EXPECT_TRUE(pressed_by("slot4", Key::digit_4));
    EXPECT_FALSE(pressed_by("slot4", Key::q));
    EXPECT_EQ(told, 3);

    CombatKeys chosen = keys.keys();
    EXPECT_EQ(start().keys(), chosen);
}

TEST_F(KeysTest, two_running_games_keep_the_choices_of_both) {
    Actions elsewhere;
    KeyBindings one = start(), other(elsewhere, file);
    EXPECT_TRUE(one.rebind_skill_key(0, Key::y));
    EXPECT_TRUE(other.rebind_skill_key(1, Key::u));
    EXPECT_TRUE(other.rebind_attack_key(Key::none));
    EXPECT_EQ(start().keys().skills, (Keys{Key::y, Key::u, Key::digit_3, Key::q, Key::e, Key::space}));
    EXPECT_EQ(start().keys().attack, Key::none);
}

TEST_F(KeysTest, keys_in_use_elsewhere_are_refused) {
    KeyBindings keys = start();
    for (Key key : {Key::w, Key::g, Key::l, Key::f3, Key::digit_4, Key::none, Key::escape, Key::left})
        EXPECT_FALSE(keys.rebind_skill_key(0, key)) << key_name(key);
    for (Key key : {Key::e, Key::v, Key::b}) EXPECT_FALSE(keys.rebind_attack_key(key)) << key_name(key);
    EXPECT_FALSE(keys.rebind_skill_key(6, Key::y));
    EXPECT_EQ(keys.keys(), CombatKeys());

    EXPECT_TRUE(keys.rebind_skill_key(3, Key::t));
    EXPECT_TRUE(keys.rebind_attack_key(Key::q));
    EXPECT_TRUE(keys.reset_combat_keys());
}

// There, Ctrl+W closes the tab. Players may have given any letter to a skill.
TEST_F(KeysTest, in_browsers_the_mount_also_attacks_with_a_letter_that_is_free) {
    EXPECT_EQ(start().labels("mount_attack"), "Ctrl");
    write(
        "version=2\nskill_slots=" + codes({Key::t, Key::digit_2, Key::digit_3, Key::q, Key::e, Key::space}) +
        "\nattack_key=" + code(Key::digit_4) + "\n");
    KeyBindings keys(actions = Actions(), file, true);
    EXPECT_EQ(keys.keys().skills.front(), Key::t);
    EXPECT_EQ(keys.labels("mount_attack"), "X / Ctrl");
    EXPECT_TRUE(keys.rebind_attack_key(Key::x));
    EXPECT_EQ(keys.labels("mount_attack"), "Y / Ctrl");
    EXPECT_FALSE(pressed_by("mount_attack", Key::x));
}

// Keys are physical positions; the layout only changes their labels.
TEST_F(KeysTest, keys_of_another_layout_survive_a_restart) {
    set_keyboard_layout([](Key place) {
        return place == Key::q ? "A" : place == Key::a ? "Q" : place == Key::semicolon ? "Ç" : "";
    });
    EXPECT_TRUE(start().rebind_skill_key(0, Key::semicolon));
    EXPECT_EQ(start().skill_labels(), "Ç / 2 / 3 / A / E / Space");
    EXPECT_EQ(layout_key(Key::q), Key::a) << "where shortcuts look for it";
    EXPECT_EQ(layout_key(Key::semicolon), Key::semicolon);
    set_keyboard_layout({});
}

TEST_F(KeysTest, a_failed_write_changes_nothing) {
    KeyBindings keys = start();
    std::filesystem::remove_all(folder.path);
    files::write(folder.path, "a file where the folder should be");
    EXPECT_FALSE(keys.rebind_skill_key(0, Key::y));
    EXPECT_EQ(keys.keys(), CombatKeys());
    EXPECT_TRUE(pressed_by("slot1", Key::digit_1));
}

}
