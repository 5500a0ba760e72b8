#pragma once

#include "engine/app/screen_loop.hpp"
#include "game/coop/coop_game.hpp"
#include "game/lairs/lair_collection.hpp"
#include "game/settings/settings_file.hpp"
#include "screens/browser/page_news.hpp"
#include "screens/panels/outing.hpp"
#include "screens/panels/panel_host.hpp"
#include "view/sound/sfx.hpp"

namespace qf {

class HavenScreen;
class TrainingDesk;
struct HuntPlan;

// The running game: what lasts while one screen follows another, and which one comes next.
class Quillfane {
public:
    // Brings the window and the sound to the player's settings, some of which the arguments may change.
    explicit Quillfane(const Devices& devices, const Arguments& arguments = {});
    ~Quillfane();

    Session& session() { return session_; }
    CoopGame& coop() { return coop_; }
    ScreenLoop& loop() { return loop_; }  // open() the first screen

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
    std::unique_ptr<TrainingDesk> training_;  // from its first console on
    std::optional<Outing> outing_;            // of whoever hunts alone just now
    std::vector<std::string> problems_;       // of the start, which the title tells once
    const JobHandle<sfx::Preload> sounds_ = devices_.jobs.start(sfx::Preload());
    bool trials_apart_;  // trials, and lairs whose guardian they know, run in a program of their own
    ScreenLoop loop_;
    Connection keeping_, noticing_, saving_;
};

}
