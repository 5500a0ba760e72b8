/*
 * Sets up the services that outlive a screen, steps them each frame and makes the screen that the
 * loop asks for. A finished screen names its successor in a Next, and screen() turns that name
 * into an object, with next.with carrying extra data for some of them. Screens share the session,
 * keys and devices through needs_. Reports also cross from one screen to the next here: problems_
 * goes to the title and outing_ to the Haven.
 */
#include "screens/quillfane/quillfane.hpp"

#include "engine/base/log.hpp"
#include "engine/base/platform.hpp"
#include "engine/canvas/read_ahead.hpp"
#include "engine/text/lang.hpp"
#include "game/apart/lair_guest.hpp"
#include "game/coop/next_hunt.hpp"
#include "game/league/repository.hpp"
#include "screens/arena/duel_screen.hpp"
#include "screens/browser/browser_hunt.hpp"
#include "screens/guild/guild_battle.hpp"
#include "screens/haven/haven.hpp"
#include "screens/hunt/hunt.hpp"
#include "screens/hunt/trial_screen.hpp"
#include "screens/lairs/lair_menu.hpp"
#include "screens/lobby/lobby.hpp"
#include "screens/packs/packs_console.hpp"
#include "screens/showroom/duduzivor_showroom.hpp"
#include "screens/study/camera_study.hpp"
#include "screens/title/teaser_gallery.hpp"
#include "screens/training/training_console.hpp"
#include "view/kit/apply_settings.hpp"

namespace qf {

// Collects the texts for the title and logs each of them as well. The settings, keys and worlds
// must have been loaded already, since was_broken() tells how that went.
static std::vector<std::string> problems_at_start(const SettingsFile& settings_file, const KeyBindings& keys,
                                                  const HuntSeeds& worlds) {
    std::vector<std::string> problems;
    if (!files::user_folder_keeps_files())
        problems.emplace_back(lang::t(in_browser ? "launch_nothing_kept" : "menu_nothing_kept"));
    if (settings_file.was_broken()) problems.emplace_back(lang::t("menu_settings_broken"));
    if (keys.was_broken()) problems.emplace_back(lang::t("menu_keys_broken"));
    if (worlds.was_broken()) problems.emplace_back(lang::t("menu_worlds_broken"));
    for (const std::string& problem : problems) log::warning(problem);
    return problems;
}

// Members are set up in the order of the header, not of this list. settings_file_, keys_ and
// session_ stand before problems_ there because problems_at_start() reads them, and loop_ stands
// before keeping_, which connects to its signal.
Quillfane::Quillfane(const Devices& devices, const Arguments& arguments)
    : devices_(devices),
      settings_file_(files::user_folder() / "settings.json", arguments),
      keys_(devices.input.actions),
      problems_(problems_at_start(settings_file_, keys_, session_.hunt_seeds)),
      trials_apart_(arguments.has("trials-apart")),
      loop_(devices_, [this](const Next& next) { return screen(next); }),
      keeping_(loop_.frame_began.connect([this](const FrameTime& time) { step_services(time); })),
      noticing_(devices.input.global_event.connect(
          [this](const InputEvent& event) { handle_window_event(event); })),
      saving_(devices.display.went_to_background.connect([this] { save(); })) {
    // These apply saved values, so they wait until settings_file_ has been set up with the
    // arguments.
    display::apply_saved(devices_.display);
    display::apply_frame_pacing(devices_.display);
    audio::apply_saved(devices_.audio);
    preload_programs();  // while the title is shown, so that the first fights don't wait for them
}

// Defined here because the header only declares TrainingDesk, and destroying a unique_ptr needs
// the complete type.
Quillfane::~Quillfane() = default;

// Runs at the start of a frame whichever screen is open. The settings and the session count real
// seconds.
void Quillfane::step_services(const FrameTime& time) {
    settings_file_.step(time.real_seconds, devices_.jobs);
    session_.step(time.real_seconds);
    coop_.step();
    page_news_.step();
    devices_.audio.reconnect_if_lost();
}

void Quillfane::handle_window_event(const InputEvent& event) {
    if (event.kind == InputEvent::Kind::window_focus) session_.set_focused(event.pressed);
    // The meaning is reversed here: a pressed pause event means that the game loses the focus,
    // while a pressed window_focus event means that it gains it.
    if (event.kind == InputEvent::Kind::pause) session_.set_focused(!event.pressed);
    if (display::asks_for_full_screen(event, devices_.input.actions)) display::cycle_mode(devices_.display);
}

void Quillfane::save() {
    // Without a login there is no hunter to save, but the settings are written either way.
    if (session_.logged_in()) session_.save();
    settings_file_.save();
}

// --- which screen comes next ---

std::unique_ptr<Screen> Quillfane::screen(const Next& next) {
    // An unknown name falls through to the null at the end. A new screen needs its line here
    // before any Next can lead to it.
    const std::string& name = next.screen;
    if (name == "title") return title();
    if (name == "films") return films();
    if (name == "browser_hunt") return std::make_unique<BrowserHunt>(needs_);
    if (name == "haven") return home();
    if (name == "hunt") return hunt();
    if (name == "tour") return hunt_alone(HuntPlan::tour(session_));
    if (name == "lobby") return lobby();
    if (name == "lairs") return std::make_unique<LairMenu>(needs_, lairs_);
    if (name == "trial") return trial(next.with);
    if (name == "guild_battle") return std::make_unique<GuildBattleScene>(needs_);
    // next.with must hold exactly a WatchedDuels; std::any_cast throws std::bad_any_cast for any
    // other content.
    if (name == "arena")
        return std::make_unique<DuelScreen>(devices_, std::any_cast<WatchedDuels>(next.with));
    if (name == "training") return training();
    if (name == "packs") return std::make_unique<PacksmithConsole>(devices_, find_repository());
    if (name == "showroom") return std::make_unique<DuduzivorShowroom>(needs_);
    if (name == "study") return std::make_unique<CameraStudy>(needs_);
    return nullptr;
}

std::unique_ptr<HavenScreen> Quillfane::title() {
    // The exchange empties problems_, so a later title has nothing left to report. begun_hunter_
    // is passed by address because it belongs to this object and outlasts the title screen.
    return std::make_unique<HavenScreen>(needs_, HavenScreen::Mode::title, std::exchange(problems_, {}),
                                         &begun_hunter_);
}

// The films open over the title.
std::unique_ptr<Screen> Quillfane::films() {
    // This goes through title(), so it also uses up the problems from the start, which then appear
    // on the screen below the films.
    std::unique_ptr<HavenScreen> below = title();
    below->controls.focus("Teasers");
    below->panels.open<TeaserGallery>(devices_.audio);
    return below;
}

std::unique_ptr<Screen> Quillfane::home() {
    std::vector<std::string> news;
    // The summary is made from the session as it is after the hunt. The reset that follows keeps
    // the same outing from being told again on the next visit.
    if (outing_) news.push_back(outing_->summary(session_));
    outing_.reset();
    return std::make_unique<HavenScreen>(needs_, HavenScreen::Mode::home, news);
}

std::unique_ptr<Screen> Quillfane::hunt() {
    // The outing begins before the hunt's screen is made, so that home() can compare with the
    // state from before the hunt. It replaces an earlier outing. A tour calls hunt_alone()
    // directly and starts none.
    outing_.emplace(session_);
    return hunt_alone(HuntPlan::of(session_));
}

// Leads on to the party's hunt while there is one, also if it began before the player was back from the last.
std::unique_ptr<Screen> Quillfane::lobby() {
    if (!coop_.in_game()) return std::make_unique<LobbyScreen>(needs_, coop_);
    return std::make_unique<HuntScreen>(needs_, next_hunt(coop_, session_, devices_.jobs));
}

std::unique_ptr<Screen> Quillfane::hunt_alone(const HuntPlan& plan) {
    // Both kinds use the same HuntScreen; with trials_apart_ it is handed a HuntWithLairsApart,
    // otherwise just the plan.
    if (!trials_apart_) return std::make_unique<HuntScreen>(needs_, plan);
    return std::make_unique<HuntScreen>(needs_,
                                        std::make_unique<HuntWithLairsApart>(session_, devices_.jobs, plan));
}

std::unique_ptr<Screen> Quillfane::trial(const std::any& with) {
    // The pointer form of any_cast gives null instead of throwing, so a Next without a lair is
    // allowed here.
    const auto* rush_in = std::any_cast<std::string>(&with);  // a lair; null: practice
    if (!trials_apart_) return std::make_unique<TrialScreen>(needs_, lairs_, rush_in ? *rush_in : "");
    AskedTrial asked;
    // Mode and lair are set together; without a lair, asked keeps its defaults.
    if (rush_in) asked.mode = TrialMode::rush, asked.lair = *rush_in;
    return std::make_unique<TrialScreen>(needs_, std::make_unique<TrialGuest>(session_, asked));
}

std::unique_ptr<Screen> Quillfane::training() {
    const files::Path repository = find_repository();
    // The desk is made once and kept, so its state survives leaving the console and coming back.
    // Without a repository none is made, and the duel below is shown instead.
    if (!training_ && !repository.empty()) training_ = std::make_unique<TrainingDesk>(repository);
    if (training_) return std::make_unique<TrainingConsole>(devices_, *training_);
    // Players can't train nets, but they can watch the trained ones.
    WatchedDuels watched =
        watched_duels(Arguments(std::vector<std::string>{"--policy-a=default", "--policy-b=default"}));
    // Sends the player back to the title after the duel.
    watched.next_screen = "title";
    return std::make_unique<DuelScreen>(devices_, std::move(watched));
}

}
