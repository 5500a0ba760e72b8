#include "screens/browser/browser_start.hpp"
#include "engine/base/clock.hpp"
#include "engine/text/lang.hpp"
#include "screens/hunt/hunt.hpp"
#include "screens/lobby/lobby.hpp"
#include "tests/engine/net/free_port.hpp"
#include "tests/engine/net/web_server.hpp"
#include "tests/screens/browser/played_page.hpp"
#include "tests/screens/running_game.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

using Words = WebPage::Words;

struct BrowserStartTest : testing::Test {
    TestFolder folder;
    FakeWebPage page;
    Session session;
    CoopGame net{session};
    ~BrowserStartTest() override { lang::set_lang("en"); }
};

}

TEST_F(BrowserStartTest, arguments_choose_the_first_screen) {
    const std::string who = "Ana Beatriz da Serra", first_16 = "Ana Beatriz da S",
                      archer = "core.class.archer";
    struct {
        Words arguments;
        std::string screen, lang, server, name;
        bool joins;
    } const cases[]{
        {{}, "browser_hunt", "en", "", "", false},
        {{"--lang-pt"}, "browser_hunt", "pt", "", "", false},
        {{"--browser-films", "--lang-pt"}, "films", "pt", "", "", false},
        {{"--browser-server"}, "browser_hunt", "en", "", "", false},
        {{"--browser-server", "wss://a"}, "lobby", "en", "wss://a", "", false},
        {{"--refuge", who, archer}, "browser_hunt", "en", "", "", false},
        {{"--refuge", who, "core.class.none", "--browser-server", "wss://a"},
         "lobby",
         "en",
         "wss://a",
         "",
         false},
        {{"--browser-server", "wss://a", "--refuge", who, archer}, "lobby", "en", "wss://a", first_16, true},
    };
    for (const auto& one : cases) {
        CoopGame net(session);
        EXPECT_EQ(browser_start(Arguments(one.arguments), net, page), one.screen);
        EXPECT_EQ(lang::code(), one.lang);
        EXPECT_EQ(net.server_url, one.server);
        EXPECT_EQ(net.local_info().name, one.name);
        EXPECT_EQ(net.browser_auto_join, one.joins);
        EXPECT_EQ(page.take_calls(),
                  one.screen == "browser_hunt" ? Words{} : Words{"quillfaneHunt.ready when drawn"});
    }
    const Words dressed{"--browser-server", "wss://a", "--refuge", who, archer, "--hunter-look", "1", "2"};
    browser_start(Arguments(dressed), net, page);
    EXPECT_EQ(net.local_info().look, (TrailLook{HunterDye::burgundy, HunterCape::travel}));

    page.is_launch_page = false;
    EXPECT_EQ(browser_start({}, net, page), "") << "there would be no way to choose a hunter";
}

// A browser as the guest of a desktop host.
TEST_F(BrowserStartTest, the_page_is_told_who_is_in_the_party) {
    const int port = free_port();
    const std::string address = "Ws://127.0.0.1:" + std::to_string(port);  // as phones begin a field
    net.host_game(web_wire::host(port, "127.0.0.1", 3), {.name = "Vigia"});
    ASSERT_TRUE(net.connected());

    RunningGame guest("title", page);
    const Words arguments{"--browser-server", address,         "--refuge", "Mira",
                          "core.class.mage",  "--hunter-look", "1",        "2"};
    guest.game.loop().open({browser_start(Arguments(arguments), guest.game.coop(), page), {}});
    page.says("ready", {});  // too early to have an effect
    Words rooms = page.take_calls();
    EXPECT_EQ(rooms, (Words{"quillfaneHunt.ready when drawn", "quillfaneHunt.room []  (ready)"}));
    EXPECT_FALSE(guest.controls().find("HostGame")) << "browsers can't host";

    auto hears = [&](const std::string& call) {
        const double give_up = clock::seconds() + 20;
        for (;;) {
            net.step();
            guest.game.loop().frame();
            if (std::ranges::count(page.calls, call) > 0) return true;
            if (clock::seconds() > give_up) return false;
        }
    };
    const std::string host = R"(["Vigia","core.class.reaver",true,false,[0,0]])";
    EXPECT_TRUE(hears("quillfaneHunt.room [" + host + R"(,["Mira","core.class.mage",false,true,[1,2]]] )" +
                      std::string(lang::t("party_connected")) + " (ready)"))
        << page.calls.back();
    page.says("ready", {});
    EXPECT_TRUE(hears("quillfaneHunt.room [" + host + R"(,["Mira","core.class.mage",true,true,[1,2]]] )" +
                      std::string(lang::t("party_waiting")) + " (ready)"))
        << page.calls.back();
    net.start_game(7);
    EXPECT_TRUE(hears("quillfaneHunt.enterParty"));
    EXPECT_TRUE(guest.shows<HuntScreen>());
}

TEST_F(BrowserStartTest, a_damaged_save_is_reported_in_the_hunt) {
    session.login("Mira", {.class_id = "core.class.mage"});
    session.change().gold = 7;
    ASSERT_TRUE(session.save());
    ASSERT_TRUE(session.leave_character());
    ASSERT_TRUE(files::write(folder.path / "saves/mira.json", "{ half a sa"));

    RunningGame game("browser_hunt", page);
    page.says("enter", {"new", "Mira", "", ""});
    const double give_up = clock::seconds() + 20;
    const std::string told = lang::t("hunter_from_before", "mira.json.bad");
    while (!ui::Player{game.controls()}.shows(told) && clock::seconds() < give_up) game.game.loop().frame();
    EXPECT_TRUE(ui::Player{game.controls()}.shows(told));
    EXPECT_EQ(game.game.session().hunter().gold, 7);
}

TEST_F(BrowserStartTest, only_web_socket_addresses_can_be_joined) {
    RunningGame game("lobby", page);
    game.click("JoinGame");
    game.game.loop().frame();
    EXPECT_TRUE(ui::Player{game.controls()}.shows(lang::t("party_websocket_required")));
}

TEST_F(BrowserStartTest, the_page_is_told_levels_and_language_and_provides_earned_themes) {
    const WebServer server("HTTP/1.1 200 OK\r\nContent-Length: 26\r\n\r\n{\"earned\": [\"first_lamp\"]}");
    page.server = server.address();
    RunningGame game("title", page);
    Session& playing = game.game.session();
    game.game.loop().frame();
    page.take_calls();
    playing.level_gained.emit(12);
    lang::set_lang("pt");
    game.game.loop().frame();
    EXPECT_EQ(page.take_calls(), (Words{"starveilLevel 12", "useLanguage pt"}));

    const double give_up = clock::seconds() + 10;
    while (playing.indicators().account_themes.empty() && clock::seconds() < give_up)
        game.game.loop().frame();
    EXPECT_TRUE(playing.indicators().account_themes.contains("first_lamp"));
}
