/*
 * Plays the part of the web page that starts hunts: it sends requests to the launch screen and
 * compares the calls that come back. A screen loop with a fake page runs the real launch screen,
 * and leaving it for another screen counts as the start of a hunt, whose plan is kept for the
 * checks. Two saved hunters, one with a hunt to resume, are set up before each test. Each request
 * is a list of words: action, name, class, seed and two numbers for the look.
 */
#include "screens/browser/browser_hunt.hpp"
#include "engine/text/lang.hpp"
#include "game/hunt/hunt_plan.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/screens/browser/played_page.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

namespace {

using Words = WebPage::Words;

// Takes the place of the hunt itself, so that no world has to be built.
struct Blank : Screen {
    void draw(Canvas&) override {}
};

struct BrowserHuntTest : ScreenTest {
    FakeWebPage page;
    // Must come after page and before loop, because members are set up in this order and each one
    // uses the one before.
    Devices here{input, audio, jobs, display, page};
    std::optional<HuntPlan> hunt;  // the one that began
    // Any screen other than launch is taken as the beginning of a hunt, and its plan is read from
    // the session at that moment.
    ScreenLoop loop{here, [this](const Next& next) -> std::unique_ptr<Screen> {
                        if (next.screen == "launch")
                            return std::make_unique<BrowserHunt>(ScreenNeeds{here, session, keys});
                        hunt = HuntPlan::of(session);
                        return std::make_unique<Blank>();
                    }};

    // Mira stopped in the middle of a hunt; Ana has never been on one.
    BrowserHuntTest() {
        session.login("Mira",
                      {.class_id = "core.class.mage", .look = {HunterDye::burgundy, HunterCape::travel}});
        session.change().travels.hunt_resume = {{"core.biome.gloamfen"}, 7, -24, 327, true};
        EXPECT_TRUE(session.leave_character());
        session.login("Ana", {.class_id = "core.class.archer"});
        EXPECT_TRUE(session.leave_character());
    }
    // Forgets the last hunt, which would otherwise stop ask() before its first frame, and drops
    // the calls made while opening.
    void open() {
        hunt.reset();
        loop.open({"launch", {}});
        page.calls.clear();
    }
    // Returns what the page is told within three frames, or until a hunt begins.
    Words ask(const Words& values) {
        page.says("enter", values);
        for (int frame = 0; frame < 3 && !hunt; ++frame) loop.frame();
        return page.take_calls();
    }
    void click(std::string_view control) {
        // The cast throws if the current screen has no controls, so a click at the wrong time
        // fails the test.
        ui::Player{dynamic_cast<ControlScreen&>(loop.screen()).controls}.click(control);
        loop.frame();
    }
};

}

TEST_F(BrowserHuntTest, the_page_gets_a_list_of_hunters) {
    // The class names below are English although another language is set while the screen opens.
    // It is set back at once because it is shared by the whole process.
    lang::set_lang("pt");
    loop.open({"launch", {}});
    lang::set_lang("en");
    // The resume place is given in steps of 16 and rounded down: -24 becomes -2, not -1, and 327
    // becomes 20.
    EXPECT_EQ(
        page.take_calls(),
        Words{
            R"(quillfaneHunt.choose {"classes":{"core.class.archer":"Archer","core.class.emberkin":"Emberkin",)"
            R"("core.class.frostbinder":"Frostbinder","core.class.mage":"Gloam Mage","core.class.reaver":"Reaver",)"
            R"("core.class.rogue":"Veilblade"},"hunters":[)"
            R"({"class_id":"core.class.archer","level":1,"look":[0,0],"name":"Ana","resume":null},)"
            R"({"class_id":"core.class.mage","level":1,"look":[1,2],"name":"Mira","resume":{"seed":7,"x":-2,"y":20}}],)"
            R"("look_version":1,"persistent":true} (enter))"});
}

TEST_F(BrowserHuntTest, invalid_requests_are_refused_and_change_nothing) {
    // A name may have 24 characters, so one more is refused.
    const std::string mage = "core.class.mage", longest(24, 'n');
    // The cases also fix the order of the checks: " Ana " with an unknown class and a bad seed is
    // reported as a taken name, so spaces are trimmed and the name is judged first. Seeds must be
    // plain digits below 4294967296, without a sign or trailing letters.
    struct {
        Words asked;
        std::string refusal;
    } const cases[]{
        {{}, "profileUnavailable "},
        {{"new", "Ana", "", "", "1"}, "profileUnavailable new"},
        {{"play", "Ana", "", ""}, "profileUnavailable play"},
        {{"create", "   ", mage, ""}, "nameInvalid create"},
        {{"create", longest + "n", mage, ""}, "nameInvalid create"},
        {{"create", "a/b", mage, ""}, "nameInvalid create"},
        {{"create", ".", mage, ""}, "nameInvalid create"},
        {{"create", "..", mage, ""}, "nameInvalid create"},
        {{"create", " Ana ", "core.class.none", "x"}, "nameTaken create"},
        {{"create", "Frida", "core.class.none", ""}, "profileUnavailable create"},
        {{"create", "Frida", mage, "4294967296"}, "profileUnavailable create"},
        {{"create", "Frida", mage, "-1"}, "profileUnavailable create"},
        {{"create", "Frida", mage, "+1"}, "profileUnavailable create"},
        {{"create", "Frida", mage, "1a"}, "profileUnavailable create"},
        {{"new", "Frida", "", ""}, "profileUnavailable new"},
        {{"resume", "Ana", "", ""}, "profileUnavailable resume"},
        {{"seed", "Ana", "", ""}, "profileUnavailable seed"},
        {{"seed", "Ana", "", "seven"}, "profileUnavailable seed"},
    };
    open();
    // All requests go to the same open screen, so a refusal must also leave it ready for the next
    // one.
    for (const auto& [asked, refusal] : cases)
        EXPECT_EQ(ask(asked), Words{"quillfaneHunt.reject " + refusal}) << refusal;
    EXPECT_FALSE(hunt);
    // Still only Mira and Ana, so no refused request has saved a hunter.
    EXPECT_EQ(accounts::list_saves().size(), 2u);
}

TEST_F(BrowserHuntTest, a_hunter_can_continue_or_start_in_another_world) {
    const Words ready{"quillfaneHunt.ready when drawn"};
    open();
    // The name is found despite its spaces and small letter, and the seed 99 is ignored in favour
    // of the saved 7.
    EXPECT_EQ(ask({"resume", " mira ", "", "99"}), ready);
    EXPECT_EQ(hunt->resume, (HuntResume{{"core.biome.gloamfen"}, 7, -24, 327, true}))
        << "the world as it was, without later unlocks";

    open();
    // A new hunt drops the saved one and does not take the seed that was sent. Dye 2 is amber,
    // while 7 is no known cape and becomes none.
    EXPECT_EQ(ask({"new", "Mira", "", "7", "2", "7"}), ready);
    EXPECT_TRUE(hunt->resume.empty());
    EXPECT_NE(hunt->seed, 7u);
    EXPECT_EQ(session.hunter().wardrobe.look, (TrailLook{HunterDye::amber, HunterCape::none}));

    open();
    // Leading zeros are allowed and this is the largest seed that fits 32 bits. The unreadable dye
    // falls back to the original, while cape 1 is still used.
    EXPECT_EQ(ask({"seed", "Ana", "", "0004294967295", "x", "1"}), ready);
    EXPECT_EQ(hunt->seed, 4294967295u);
    EXPECT_EQ(session.player_name(), "Ana");
    EXPECT_EQ(session.hunter().wardrobe.look, (TrailLook{HunterDye::original, HunterCape::short_}));
}

TEST_F(BrowserHuntTest, the_page_is_told_each_step_of_creating_a_hunter) {
    // These are 24 characters but 25 bytes in UTF-8, so the limit has to count characters.
    const std::string name = std::string(23, 'n') + "é";
    const Words asked{"create", "  " + name + " ", "core.class.archer", "0", "1", "1"};
    open();
    EXPECT_EQ(ask(asked), Words{"quillfaneHunt.chooseBuild"});
    EXPECT_EQ(ask(asked), Words{}) << "one is already open";
    click("CancelBuild");
    EXPECT_EQ(page.take_calls(), Words{"quillfaneHunt.cancelBuild"});

    EXPECT_EQ(ask(asked), Words{"quillfaneHunt.chooseBuild"});
    click("ConfirmBuild");
    // The click runs one frame, which only announces the hunt; the next frame starts it.
    EXPECT_EQ(page.take_calls(), Words{"quillfaneHunt.preparingHunt"});
    EXPECT_FALSE(hunt) << "the page must show it first";
    loop.frame();
    ASSERT_TRUE(hunt);
    EXPECT_EQ(page.take_calls(), Words{"quillfaneHunt.ready when drawn"});
    // Zero is a seed like any other and must not be taken as a missing one.
    EXPECT_EQ(hunt->seed, 0u);
    EXPECT_EQ(session.player_name(), name);
    EXPECT_EQ(session.hunter().wardrobe.look, (TrailLook{HunterDye::burgundy, HunterCape::short_}));
}
