#include "screens/haven/haven.hpp"

#include "engine/base/log.hpp"
#include "game/hunt/hunt_plan.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"
#include "game/session/deeds/places.hpp"
#include "screens/panels/outing.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

namespace {

struct HavenTest : ScreenTest {
    std::vector<std::string> opened;
    ScreenLoop loop{devices, [this](const Next& next) -> std::unique_ptr<Screen> {
                        opened.push_back(next.screen);
                        using Mode = HavenScreen::Mode;
                        return std::make_unique<HavenScreen>(
                            needs, next.screen == "title" ? Mode::title : Mode::home);
                    }};

    void open(std::string_view screen) {
        loop.open({std::string(screen), {}});
        loop.frame();
    }
    HavenScreen& haven() { return dynamic_cast<HavenScreen&>(loop.screen()); }
    void click(std::string_view control) {
        ui::Player{haven().controls}.click(control);
        loop.frame();
    }
};

}

TEST_F(HavenTest, nobody_is_at_home_behind_the_title) {
    open("title");
    EXPECT_FALSE(session.in_haven());
    EXPECT_FALSE(haven().controls.find("HuntExit"));
    const Screen* before = &loop.screen();
    click("QuickStart");
    EXPECT_TRUE(session.in_haven());
    EXPECT_EQ(&loop.screen(), before) << "it must be the same screen";
    haven().enter_city();
    EXPECT_EQ(haven().controls.root().children().size(), 1u) << "entering twice must do nothing";
}

TEST_F(HavenTest, leaving_asks_first_if_the_hunter_cannot_be_saved) {
    ASSERT_TRUE(session.login("Mira"));
    open("haven");
    session.change().gold = 40;
    std::filesystem::remove_all(folder.path / "saves");
    ASSERT_TRUE(files::write(folder.path / "saves", "no folder"));
    click("MainMenu");
    EXPECT_TRUE(ui::Player{haven().controls}.shows(lang::t("hunter_not_saved", "Mira")));
    EXPECT_TRUE(session.logged_in());

    std::filesystem::remove(folder.path / "saves");
    click("Answer2");
    EXPECT_EQ(opened.back(), "title");
    EXPECT_FALSE(session.logged_in());
    ASSERT_TRUE(session.login("Mira"));
    EXPECT_EQ(session.hunter().gold, 40);
}

TEST_F(HavenTest, the_warning_of_a_full_disk_stays_until_a_save_succeeds) {
    log::Captured log;
    ASSERT_TRUE(session.login("Mira"));
    open("haven");
    const auto warned = [&] {
        loop.frame(8);  // the last speaker's words are gone
        loop.frame();
        return ui::Player{haven().controls}.shows(lang::t("nothing_is_saved"));
    };
    folder.block(session.save_path());
    session.save();
    EXPECT_TRUE(warned());
    haven().go_hunting();
    EXPECT_FALSE(warned());
    EXPECT_TRUE(haven().somebody_speaks()) << "below the page";
    folder.unblock(session.save_path());
    session.save();
    ui::Player{haven().controls}.tap(Key::escape);
    EXPECT_FALSE(warned());
    EXPECT_FALSE(haven().somebody_speaks());
}

TEST_F(HavenTest, companions_rest_while_a_page_is_open_but_not_behind_the_title) {
    ASSERT_TRUE(session.login("Mira"));
    PetRecord pet;
    pet.recovery_left = 0.01f;
    auto& stabled = session.change().companions.stables.emplace_back();
    stabled.edit() = pet;
    auto rests = [&] { return stabled->recovery_left.has_value(); };
    open("title");
    EXPECT_TRUE(rests());
    open("haven");
    stabled.edit() = pet;
    haven().go_hunting();
    loop.frame();
    EXPECT_FALSE(rests());
}

// The gate shows the seed of the last world, so hunters who go straight out are back where they were.
TEST_F(HavenTest, the_gate_continues_the_last_hunt_or_starts_another_world) {
    ASSERT_TRUE(session.login("Mira"));
    const auto pool = biomes::hunt_travel_pool(session.hunter(), true);
    session.change().travels.hunt_resume = {pool, 7, 320, 480, true};
    session.hunt_seeds.remember_hunt_seed(7);
    struct Case {
        std::string_view press;
        bool goes_on;
    };
    for (const Case& one : {Case{"", true}, Case{"HuntSeedRandom", false}}) {
        open("haven");
        click("HuntExit");
        if (!one.press.empty()) click(one.press);
        click("HuntStart");
        ASSERT_EQ(opened.back(), "hunt");
        const HuntPlan plan = HuntPlan::of(session);
        EXPECT_TRUE(plan.seed);
        EXPECT_EQ(plan.resume.empty(), !one.goes_on);
        EXPECT_EQ(plan.seed == HuntSeed(7), one.goes_on);
    }
}

TEST_F(HavenTest, the_gate_page_is_large_enough_for_its_text) {
    ASSERT_TRUE(session.login("Mira"));
    HunterState& hunter = session.change();
    hunter.level = 100;
    hunter.kills = 100000;
    hunter.training.attribute_points = 10;
    open("haven");
    click("HuntExit");
    click("HuntSeedEdit");
    ui::Player{haven().controls}.send({.kind = InputEvent::Kind::text, .text = "no number"});
    loop.frame();
    const ui::Control& last = *haven().controls.find("SoloWorlds");
    EXPECT_EQ(last.visible_rect().size, last.canvas_rect().size);
}

TEST_F(HavenTest, the_gate_lists_unlocked_countries_that_only_a_new_world_has) {
    ASSERT_TRUE(session.login("Mira"));
    const auto at_first = biomes::hunt_travel_pool(session.hunter());
    session.change().travels.hunt_resume = {at_first, 7, 320, 480, true};
    for (const int level : {1, 10}) {
        session.change().level = level;
        deeds::record_hunt_biome_level(session);
        open("haven");
        click("HuntExit");
        const std::string note = level == 1 ? std::string(lang::t("hunt_goes_on"))
                                            : lang::t("hunt_lacks_countries", "Cinderwastes");
        EXPECT_TRUE(ui::Player{haven().controls}.shows(note)) << level;
        click("HuntStart");
        EXPECT_EQ(HuntPlan::of(session).resume.biomes, at_first) << level;
    }
}

TEST_F(HavenTest, a_summary_is_shown_after_a_hunt) {
    session.login("Mira");
    const Outing outing(session);
    EXPECT_EQ(outing.summary(session), "") << "it has brought nothing";
    HunterState& hunter = session.change();
    hunter.kills = 7;
    hunter.gold = 30;
    hunter.level = 2;
    for (const char* rarity : {"rare", "common"}) {
        ItemRecord find = items::make_fixed_gear("core.item.unbroken_oar", "", 1);
        find.name = rarity;
        find.rarity = rarity;
        hunter.items.inventory.push_back(find);
    }
    const std::string told = outing.summary(session);
    for (const std::string& part :
         {lang::t("home_felled", 7), lang::t("home_gold", "+30"), lang::t("home_level", 1, 2),
          lang::t("home_find", items::item_name(hunter.items.inventory.front())),
          lang::t("home_next_level", 3, 10)})
        EXPECT_NE(told.find(part), told.npos) << part << " in " << told;
    EXPECT_EQ(Outing(session).summary(session), "");
}
