#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/audio/audio.hpp"
#include "game/session/links.hpp"
#include "screens/character/character_memory.hpp"
#include "screens/haven/craft_table.hpp"
#include "screens/haven/haven_plaza.hpp"
#include "screens/haven/plaza_hunter.hpp"
#include "screens/haven/ring_duel.hpp"
#include "screens/haven/ring_practice.hpp"
#include "screens/haven/stations.hpp"
#include "screens/haven/testimony.hpp"
#include "screens/panels/open_panels.hpp"
#include "screens/panels/panel_host.hpp"
#include "screens/title/title_menu.hpp"
#include "view/kit/theme.hpp"

namespace qf {

// The courtyard where the game starts and where hunters come home. At first it is the background of the
// title's menu. Once a hunter has entered, the player can walk there. What can be opened is listed in
// stations.cpp.
class HavenScreen : public ControlScreen, public PanelHost, private HavenLink {
public:
    enum class Mode { title, home };
    // The player sees `notices` first: at home, the results of the last hunt.
    // `begun` keeps a new hunter while the title shows another screen.
    HavenScreen(const ScreenNeeds& needs, Mode mode, const std::vector<std::string>& notices = {},
                std::optional<BegunHunter>* begun = nullptr);

    OpenPanels panels;
    CharacterMemory character;
    std::function<std::string()> market_news;  // the quartermaster's last message in the current language
    CraftTable forge, enchanter;

    bool menu_mode() const { return static_cast<bool>(menu_); }
    void enter_city();

    // --- the actions of its buttons ---
    void meet(const Station& station);
    void open_character(CharacterTab tab);
    void go_hunting();
    void toggle_language();
    void toggle_duel();
    void return_to_menu();

    // --- what the buttons show ---
    bool is_chosen(std::string_view button) const;  // by pointer or focus, or because the hunter is near it
    std::string help() const;
    bool somebody_speaks() const { return testimony_.speaks(); }
    bool duel_paused() const { return duel_.paused; }

    // --- for panels ---
    void hint(std::string_view text) override { testimony_.say("", text, theme::gold); }
    void play_ui(Sfx sound, float db) override;
    void play(const Sound& sound, float db);
    double time_s() const { return time_s_; }
    void go_to(std::string_view screen, std::any with = {}) override { go(screen, std::move(with)); }

    void overlay_input(InputEvent& event) override;
    void control_input(InputEvent& event) override;
    void game_input(InputEvent& event) override;
    void fixed_step(double real_seconds) override;
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;
    std::vector<std::string> state_lines() const override;

private:
    bool is_live() const override { return !menu_mode(); }
    bool opens_character_panel(const InputEvent& event) const;
    void open_menu(const std::vector<std::string>& notices, std::optional<BegunHunter>* begun);
    // While the player creates a hunter, the ring shows how each class attacks. Otherwise it shows the duel.
    bool shows_classes() const { return menu_ && menu_->makes_new_hunter(); }
    void update_nearby();
    void talk();
    void panels_changed();

    void draw_people(Canvas& canvas) const;

    HavenPlaza courtyard_;
    RingPractice practice_;
    RingDuel duel_{courtyard_.people_program()};
    PlazaHunter hunter_;
    Testimony testimony_;
    ui::Handle<TitleMenu> menu_;
    ui::Handle<ui::Page> plaza_;
    std::string_view nearby_;  // the button of the person beside the hunter; "": none
    double time_s_ = 0;
    bool cannot_save_ = false;          // as shown by the plaza
    std::uint64_t shown_revision_ = 0;  // the hunter's revision that the plates show
    Voice ui_;
    Connection panels_changed_, notices_, labels_changed_;
};

}
