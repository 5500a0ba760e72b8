#include "engine/ui/label.hpp"
#include "engine/ui/text_field.hpp"
#include "game/session/character_file.hpp"
#include "screens/haven/haven.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

namespace {

using Skills = std::vector<std::string>;

// The program right after its start.
struct TitleTest : ScreenTest {
    ScreenLoop loop{devices, [this](const Next&) -> std::unique_ptr<Screen> {
                        return std::make_unique<HavenScreen>(needs, HavenScreen::Mode::title, notices,
                                                             &begun);
                    }};
    std::vector<std::string> notices;
    std::optional<BegunHunter> begun;

    ~TitleTest() override { lang::set_lang("en"); }

    void open() {
        loop.open({"title", {}});
        loop.frame();
    }
    ui::Interface& controls() { return dynamic_cast<HavenScreen&>(loop.screen()).controls; }
    void click(std::string_view control) {
        ui::Player{controls()}.click(control);
        loop.frame();
    }
    void name_hunter(std::string_view name) {
        click("HunterName");
        while (!typed_name().empty()) {
            ui::Player{controls()}.tap(Key::backspace);
            loop.frame();
        }
        ui::Player{controls()}.send({.kind = InputEvent::Kind::text, .text = std::string(name)});
        loop.frame();
    }
    std::string typed_name() { return controls().root().find<ui::TextField>("HunterName")->text(); }
    std::string text_of(std::string_view control) {
        const ui::Control* found = controls().find(control);
        return found ? std::string(found->shown_text()) : "";
    }
    bool shows(std::string_view text) { return ui::Player{controls()}.shows(text); }
    bool in_haven() { return !dynamic_cast<HavenScreen&>(loop.screen()).menu_mode(); }
    Skills at_hand() {
        auto slots = session.skill_loadout();
        Skills skills(slots.begin(), slots.end());
        std::erase(skills, "");
        return skills;
    }
};

}

TEST_F(TitleTest, a_new_hunter_has_the_chosen_skills_and_is_listed) {
    open();
    name_hunter("  Mira ");
    click("Gloam Mage");
    click("EnterWorld");
    for (const char* skill : {"gm_unravel", "gm_gloambolt"}) click(skill);  // deselects the recommended ones
    EXPECT_TRUE(shows("Choose at least two skills."));
    click("ConfirmBuild");
    for (const char* skill : {"gm_spark_fork", "gm_gloambolt", "gm_gloomburst"}) click(skill);
    click("gm_unravel");
    EXPECT_TRUE(shows("No points left for this one. Remove another skill first."));
    EXPECT_FALSE(accounts::character_save_exists("Mira"));
    click("ConfirmBuild");

    const Skills chosen{"gm_spark_fork", "gm_gloambolt", "gm_gloomburst"};
    ASSERT_TRUE(in_haven());
    EXPECT_EQ(session.player_name(), "Mira");
    EXPECT_EQ(session.class_id(), "core.class.mage");
    EXPECT_EQ(at_hand(), chosen);

    ASSERT_TRUE(session.leave_character());
    open();
    EXPECT_EQ(text_of("QuickStart"), "Play as Mira");
    click("QuickStart");
    ASSERT_TRUE(in_haven());
    EXPECT_EQ(session.class_id(), "core.class.mage");
    EXPECT_EQ(at_hand(), chosen);
}

TEST_F(TitleTest, a_first_hunter_can_start_at_once) {
    session.login(accounts::lair_visitor);  // not a hunter of the player's own
    ASSERT_TRUE(session.leave_character());
    open();
    EXPECT_EQ(text_of("QuickStart"), "Play as Hunter");
    name_hunter("Mira");
    click("Archer");
    EXPECT_EQ(text_of("QuickStart"), "Play as Mira");
    click("QuickStart");
    ASSERT_TRUE(in_haven());
    EXPECT_EQ(session.player_name(), "Mira");
    EXPECT_EQ(session.class_id(), "core.class.archer");
    EXPECT_FALSE(at_hand().empty()) << "the recommended skills";
}

TEST_F(TitleTest, a_new_hunter_is_still_there_after_another_screen) {
    session.login("Ana");
    ASSERT_TRUE(session.leave_character());
    open();
    name_hunter("Mira");
    click("Archer");
    click("CoOp");  // here, every screen leads back to the title
    EXPECT_EQ(typed_name(), "Mira");
    EXPECT_TRUE(controls().root().find<ui::Button>("Archer")->on());
}

TEST_F(TitleTest, a_new_hunter_who_cannot_be_saved_does_not_enter) {
    ASSERT_TRUE(files::write(folder.path / "saves", "no folder"));
    open();
    name_hunter("Mira");
    click("EnterWorld");
    click("ConfirmBuild");
    ASSERT_FALSE(in_haven());
    EXPECT_TRUE(shows(lang::t("hunter_not_created")));

    std::filesystem::remove(folder.path / "saves");
    controls().frame_step(1);  // so that the next press isn't part of a double one
    click("ConfirmBuild");
    EXPECT_TRUE(in_haven());
}

TEST_F(TitleTest, a_hunter_with_a_damaged_save_continues_from_the_previous_one) {
    session.login("Mira", {.class_id = "core.class.mage"});
    session.change().gold = 7;
    ASSERT_TRUE(session.save());
    ASSERT_TRUE(session.leave_character());
    ASSERT_TRUE(files::write(character_file::main_save("Mira"), "{ half a sa"));
    open();
    EXPECT_EQ(text_of("QuickStart"), "Play as Mira");
    EXPECT_TRUE(shows(lang::t("menu_save_damaged", "Mira")));

    click("QuickStart");
    ASSERT_FALSE(in_haven()) << "she must read first what happened to the file";
    EXPECT_TRUE(shows(lang::t("hunter_from_before", "mira.json.bad")));
    ui::Player{controls()}.tap(Key::enter);
    loop.frame();
    EXPECT_TRUE(in_haven());
    EXPECT_EQ(session.hunter().gold, 7);
    EXPECT_EQ(session.class_id(), "core.class.mage");
}

TEST_F(TitleTest, a_lost_hunter_is_reported_and_only_replaced_on_request) {
    std::filesystem::create_directories(folder.path / "saves");
    ASSERT_TRUE(files::write(character_file::main_save("Hunter"), "{ half a sa"));
    open();
    EXPECT_TRUE(shows(lang::t("menu_saves_lost", "hunter.json")));
    EXPECT_EQ(text_of("QuickStart"), "Play as Hunter 2") << "a new hunter";

    name_hunter("Hunter");
    click("Archer");
    click("EnterWorld");
    EXPECT_EQ(files::read(character_file::main_save("Hunter")), "{ half a sa");
    click("ConfirmBuild");
    EXPECT_TRUE(in_haven());
    EXPECT_EQ(session.class_id(), "core.class.archer");
    EXPECT_EQ(files::read(folder.path / "saves/hunter.json.bad"), "{ half a sa");
}

TEST_F(TitleTest, a_save_that_cannot_be_opened_is_not_called_damaged) {
    std::filesystem::create_directories(folder.path / "saves/bia.json");
    open();
    EXPECT_TRUE(shows(lang::t("menu_saves_closed", "bia.json")));
}

TEST_F(TitleTest, a_hunter_who_could_not_be_saved_is_reported) {
    session.login("Mira");
    std::filesystem::remove_all(folder.path / "saves");
    ASSERT_TRUE(files::write(folder.path / "saves", "no folder"));
    EXPECT_FALSE(session.leave_character());
    open();
    EXPECT_TRUE(shows(lang::t("hunter_not_saved", "Mira")));
}

TEST_F(TitleTest, a_hunter_played_by_another_program_cannot_enter) {
    Session other;
    other.login("Mira");
    open();
    name_hunter("Mira");
    click("EnterWorld");
    EXPECT_FALSE(in_haven());
    EXPECT_TRUE(shows(lang::t("hunter_elsewhere")));
}

TEST_F(TitleTest, problems_at_the_start_are_shown_first) {
    notices = {"The settings are lost.", "Nothing is kept."};
    open();
    for (std::size_t i = notices.size(); i-- > 0;) {
        EXPECT_TRUE(shows(notices[i]));
        ui::Player{controls()}.tap(Key::enter);
        loop.frame();
        EXPECT_FALSE(shows(notices[i]));
    }
    EXPECT_EQ(ui::Player{controls()}.focus(), "QuickStart");
}

TEST_F(TitleTest, the_large_button_always_plays_the_last_hunter) {
    // Players can't change their hunter within one tick of the file system's clock, but a test can.
    auto hours_ago = std::chrono::hours(4);
    for (const char* name : {"Gloria", "Frida", "Ana", "Gloria"}) {
        session.login(name, {.class_id = name[0] == 'G' ? "core.class.archer" : "core.class.mage"});
        ASSERT_TRUE(session.leave_character());
        const files::Path save = character_file::main_save(name);
        std::filesystem::last_write_time(save, std::filesystem::file_time_type::clock::now() - hours_ago--);
    }
    open();
    EXPECT_EQ(text_of("EnterWorld"), "Enter the world as Gloria");
    EXPECT_TRUE(controls().root().find<ui::Button>("Archer")->on()) << "her own class";

    auto bright = [&] {
        std::string buttons;
        for (const char* name : {"QuickStart", "EnterWorld"})
            if (&controls().find(name)->look() == &ui::theme().look("PrimaryButton")) buttons += name;
        return buttons;
    };
    for (const auto& [name, button] : {std::pair{"", "QuickStart"},
                                       {"frida", "EnterWorld"},
                                       {"Nobody yet", "EnterWorld"},
                                       {"gloria", "QuickStart"}}) {
        if (*name) name_hunter(name);
        EXPECT_EQ(bright(), button) << name;
    }

    name_hunter("frida");  // upper and lower case don't matter
    EXPECT_EQ(text_of("EnterWorld"), "Enter the world as Frida");
    EXPECT_TRUE(controls().root().find<ui::Button>("Gloam Mage")->on());
    name_hunter("Nobody yet");
    EXPECT_EQ(text_of("EnterWorld"), lang::t("starter_open"));
    name_hunter("Frida");
    click("Reaver");
    EXPECT_EQ(typed_name(), "") << "her class is fixed: another one needs a new hunter";
    EXPECT_EQ(text_of("EnterWorld"), lang::t("starter_open"));

    EXPECT_EQ(text_of("QuickStart"), "Play as Gloria");
    click("QuickStart");
    EXPECT_EQ(session.player_name(), "Gloria");
}

TEST_F(TitleTest, options_open_over_it_and_quit_ends_the_game) {
    open();
    click("Options");
    EXPECT_EQ(ui::Player{controls()}.focus(), "OptionsBack");
    ui::Player{controls()}.tap(Key::escape);
    loop.frame();
    EXPECT_EQ(ui::Player{controls()}.focus(), "Options");
    click("Quit");
    EXPECT_FALSE(loop.running());
}

TEST_F(TitleTest, changing_the_language_keeps_name_and_class) {
    open();
    name_hunter("Mira");
    click("Archer");
    click("Language");
    EXPECT_EQ(typed_name(), "Mira");
    EXPECT_TRUE(controls().root().find<ui::Button>("Archer")->on());
    EXPECT_EQ(text_of("Archer"), "Arqueria");
    EXPECT_EQ(ui::Player{controls()}.focus(), "Language");
}
