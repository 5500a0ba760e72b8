#pragma once

#include "engine/app/screen_loop.hpp"
#include "game/coop/coop_game.hpp"
#include "game/lairs/lair_collection.hpp"
#include "game/settings/settings_file.hpp"
#include "screens/browser/page_news.hpp"
#include "screens/panels/outing.hpp"
#include "screens/panels/panel_host.hpp"
#include "screens/title/title_menu.hpp"
#include "view/sound/sfx.hpp"

namespace qf {

class HavenScreen;
class TrainingDesk;
struct HuntPlan;

// The running game: everything that outlives a single screen, and the choice of the next one.
class Quillfane {
public:
    // Applies the player's settings to the window and the sound. The arguments may change some of them.
    explicit Quillfane(const Devices& devices, const Arguments& arguments = {});
    ~Quillfane();

    Session& session() { return session_; }
    CoopGame& coop() { return coop_; }
    ScreenLoop& loop() { return loop_; }  // call open() with the first screen

private:
    std::unique_ptr<Screen> screen(const Next& next);
    std::unique_ptr<HavenScreen> title();
    std::unique_ptr<Screen> films();
    std::unique_ptr<Screen> home();
    std::unique_ptr<Screen> lobby();
    std::unique_ptr<Screen> hunt();
    std::unique_ptr<Screen> hunt_alone(const HuntPlan& plan);
    std::unique_ptr<Screen> trial(const std::any& with);
    std::unique_ptr<Screen> training();
    void step_services(const FrameTime& time);
    void handle_window_event(const InputEvent& event);
    void save();

    Devices devices_;
    SettingsFile settings_file_;
    KeyBindings keys_;
    Session session_;
    CoopGame coop_{session_};
    const ScreenNeeds needs_{devices_, session_, keys_};
    PageNews page_news_{needs_};
    LairCollection lairs_{LairCollection::usual_file()};
    CollectedLairs collected_{session_, lairs_};
    std::unique_ptr<TrainingDesk> training_;   // created for its first console
    std::optional<Outing> outing_;             // of the current hunt, if it has no party
    std::vector<std::string> problems_;        // found at the start; the title shows them once
    std::optional<BegunHunter> begun_hunter_;  // in the title
    const JobHandle<sfx::Preload> sounds_ = devices_.jobs.start(sfx::Preload());
    // Runs trials, and lairs whose guardian has a trial, in a separate program.
    bool trials_apart_;
    ScreenLoop loop_;
    Connection keeping_, noticing_, saving_;
};

}
