#include "screens/haven/haven.hpp"

#include "engine/app/display.hpp"
#include "engine/app/step_clock.hpp"
#include "engine/text/turns.hpp"
#include "engine/ui/button.hpp"
#include "game/content/haven_places.hpp"
#include "game/content/settlement_graph.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/session/deeds/frontier.hpp"
#include "screens/character/character_panel.hpp"
#include "screens/haven/hunt_exit.hpp"
#include "screens/haven/plaza_controls.hpp"
#include "screens/options/options_panel.hpp"
#include "view/bodies/resident.hpp"
#include "view/kit/depths.hpp"
#include "view/sound/sfx.hpp"

#include <fmt/format.h>

namespace qf {

using lang::t;

HavenScreen::HavenScreen(const ScreenNeeds& needs, Mode mode, const std::vector<std::string>& notices,
                         std::optional<BegunHunter>* begun)
    : PanelHost(needs),
      HavenLink(needs.session),
      panels(controls, needs.devices.input.actions),
      testimony_(controls),
      ui_(needs.devices.audio, Bus::sfx),
      panels_changed_(panels.changed.connect([this] { panels_changed(); })),
      notices_(session.notice.connect([this](const std::string& text) {
          if (!menu_mode()) hint(text);
      })),
      labels_changed_(keys.labels_changed.connect([this] {
          if (plaza_) plaza_->refresh();
          if (auto* service = dynamic_cast<Service*>(controls.top())) service->refresh();
      })) {
    testimony_.changed = [this] {
        if (plaza_) plaza_->refresh();  // the plates below make room
    };
    mode == Mode::title ? open_menu(notices, begun) : enter_city();
    if (mode == Mode::home && !notices.empty() && !notices.front().empty())
        testimony_.say(t("home_again"), notices.front(), theme::gold, 12);
}

void HavenScreen::open_menu(const std::vector<std::string>& notices, std::optional<BegunHunter>* begun) {
    TitleMenu& menu = controls.root().add<TitleMenu>(
        *this, panels, begun ? std::exchange(*begun, std::nullopt) : std::nullopt);
    menu_ = &menu;
    menu.hunter_entered = [this] { enter_city(); };
    menu.quit = [this] { quit(); };
    menu.go_to = [this, begun](std::string_view screen) {
        if (begun) *begun = menu_->begun_hunter();
        go(screen);
    };
    auto tell = [&](const std::string& notice) {
        menu.tell(notice).answer(t("menu_notice_read"), {}, "PrimaryButton");
    };
    std::ranges::for_each(notices, tell);
    if (session.logged_in()) tell(t("hunter_not_saved", session.player_name()));
}

// The courtyard stays as it is; only the controls change.
void HavenScreen::enter_city() {
    if (plaza_) return;
    if (menu_) menu_->remove();
    menu_ = {};
    devices.input.actions.release_all();  // held keys were meant for the menu
    duel_.shows_score = true;
    duel_.invite_stalker(session.hunter().companions.pets);
    plaza_ = &controls.root().add<PlazaControls>(*this);
    plaza_->refresh({"HuntExit"});
}

// --- the actions of its buttons ---

// If a resident was hurt in the last hunt, or somebody they care for, they talk about nothing else. Returns
// null if nobody was.
static const Bilingual* worry_of(const Resident& resident, std::string_view id, const HunterState& hunter) {
    auto is_hurt = [&](std::string_view who) {
        return frontier::settlement_injured(hunter.frontier, {hunter.travels.hunt_resume.seed, "haven", who});
    };
    if (is_hurt(id)) return &resident.wounded;
    for (const Relationship& other : resident.relationships)
        if (is_hurt(other.to)) return &other.concern;
    return nullptr;
}

static const Bilingual& next_line(const Resident& resident) {
    std::vector<const Bilingual*> lines{&resident.line};
    for (const Relationship& other : resident.relationships) lines.push_back(&other.relation);
    std::vector<std::string_view> texts;
    for (const Bilingual* line : lines) texts.push_back(line->en);
    return *lines[lang::told_longest_ago(texts)];
}

void HavenScreen::meet(const Station& station) {
    const Resident& resident = *settlement_graph().resident(station.resident);
    const Bilingual* worry = worry_of(resident, station.resident, session.hunter());
    if (!worry) deeds::learn_settlement_facts(session, station.resident);
    if (station.opens) station.opens(*this);
    testimony_.say(resident.name, lang::pick(worry ? *worry : next_line(resident)), station.accent);
}

void HavenScreen::open_character(CharacterTab tab) {
    character.tab = tab;
    panels.open<CharacterPanel>(*this, character);
}

void HavenScreen::go_hunting() { panels.open<HuntExit>(*this); }

void HavenScreen::toggle_language() {
    lang::change_lang();
    testimony_.hush();
    plaza_->refresh();
}

void HavenScreen::toggle_duel() {
    duel_.paused = !duel_.paused;
    plaza_->refresh();
}

// Players leave a hunter who couldn't be saved only if they confirm it. The session keeps trying to save.
void HavenScreen::return_to_menu() {
    const Answer left = session.leave_character();
    if (left) return go("title");
    plaza_->ask(t("menu_notice"), left.problem)
        .answer(t("hv_leave_anyway"), [this] { go("title"); })
        .answer(t("hv_save_again"), [this] { return_to_menu(); })
        .focus_last_answer();
}

void HavenScreen::play_ui(Sfx sound, float db) { play(sfx::sound_of(sound), db); }

void HavenScreen::play(const Sound& sound, float db) {
    ui_.set_decibels(db);
    ui_.play(sound);
}

void HavenScreen::panels_changed() {
    hunter_.walk.stop();
    testimony_.hush();
    if (plaza_) plaza_->refresh();  // hides buttons that can't be pressed meanwhile
}

// --- what the buttons show ---

bool HavenScreen::is_chosen(std::string_view button) const {
    const ui::Control *pointed = controls.hovered(), *focus = controls.focused();
    return nearby_ == button || (pointed && pointed->name() == button) || (focus && focus->name() == button);
}

std::string HavenScreen::help() const {
    if (session.cannot_save()) return std::string(t("nothing_is_saved"));
    const bool touch = keys.device() == InputDevice::touch;
    const ui::Control* near = nearby_.empty() ? nullptr : controls.find(nearby_);
    if (touch) return near ? t("hv_plaza_tap", near->shown_text()) : std::string(t("hv_plaza_touch"));
    const bool pad = keys.device() == InputDevice::pad;
    if (!near) return t(pad ? "hv_plaza_stick" : "hv_plaza_move", keys.walk_label());
    return t("hv_plaza_interact", keys.label("accept"), near->shown_text());
}

// --- input: ignored by the courtyard while the title's menu is shown ---

void HavenScreen::overlay_input(InputEvent& event) {
    ControlScreen::overlay_input(event);
    if (menu_mode() || event.kind != InputEvent::Kind::pad_axis || controls.wants_text()) return;
    if (event.axis == PadAxis::left_x) hunter_.walk.stick.x = event.amount;
    if (event.axis == PadAxis::left_y) hunter_.walk.stick.y = event.amount;
}

// Arrow keys and the D-pad move the focus, which starts at the person beside the hunter.
static bool leads_focus(const InputEvent& event) {
    const auto command = ui::command_of(event);
    return event.pressed && command && ui::way_of(*command);
}

// The character panel also opens over a service, so that players who buy something can see what they wear.
// Questions and lists of the service must be closed first.
bool HavenScreen::opens_character_panel(const InputEvent& event) const {
    return dynamic_cast<const Service*>(controls.top()) && event.pressed && !event.repeat &&
           !controls.wants_text() && devices.input.actions.matches(event, "toggle_character");
}

void HavenScreen::control_input(InputEvent& event) {
    if (opens_character_panel(event)) {
        open_character(character.tab);
        event.taken = true;
        return;
    }
    // The stick moves the hunter; arrow keys and the D-pad move the focus.
    const bool walks = event.kind == InputEvent::Kind::pad_axis && !menu_mode();
    if (panels.take(event) || walks) return;
    if (!menu_mode() && !controls.focused() && leads_focus(event)) {
        event.taken = controls.focus(nearby_.empty() ? "HuntExit" : nearby_);
        return;
    }
    controls.control_input(event);
    event.taken |= !menu_mode() && leads_focus(event);  // also at the end of a row, where they do nothing
}

void HavenScreen::game_input(InputEvent& event) {
    if (menu_mode() || panels || !event.pressed || event.repeat) return;
    auto means = [&](std::string_view action) { return devices.input.actions.matches(event, action); };
    if (event.kind == InputEvent::Kind::mouse_button && event.button == MouseButton::left)
        hunter_.walk.walk_to(event.place);
    else if (means("toggle_character"))
        open_character(character.tab);
    else if (means("accept") || means("ui_accept"))
        talk();
    else if (means("ui_cancel") && !means("dodge"))  // on gamepads, B does nothing here
        panels.open<OptionsPanel>(*this, panels);
}

void HavenScreen::talk() {
    auto* button = dynamic_cast<ui::Button*>(nearby_.empty() ? nullptr : controls.find(nearby_));
    if (!button) return;
    controls.focus(button);
    button->act();
}

// --- time ---

void HavenScreen::fixed_step(double) {
    if (!panels && !shows_classes()) duel_.step();
    if (menu_mode()) return;
    deeds::tick_haven_companions(session, static_cast<float>(step_seconds));
    if (std::exchange(shown_revision_, session.revision()) != session.revision()) plaza_->refresh();
    if (panels) return;
    const Actions& actions = devices.input.actions;
    const Vec2 keys(actions.strength("move_right") - actions.strength("move_left"),
                    actions.strength("move_down") - actions.strength("move_up"));
    if (hunter_.walk.is_steered(keys)) controls.focus(nullptr);
    hunter_.step(session, keys, static_cast<float>(step_seconds));
    update_nearby();
}

// Finds the nearest button in the hunter's reach, or the first of those that are equally near.
void HavenScreen::update_nearby() {
    float nearest = 39;
    std::string_view found;
    auto consider = [&](std::string_view button, Vec2 place) {
        const float distance = glm::distance(hunter_.walk.at, place);
        if (distance < nearest) nearest = distance, found = button;
    };
    for (const Station& station : stations()) consider(station.name, station.at);
    consider("HuntExit", haven::gate);
    if (std::exchange(nearby_, found) != found) plaza_->refresh();
}

void HavenScreen::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    testimony_.step(time.real_seconds);
    if (menu_ && !panels) menu_->step(static_cast<float>(time.real_seconds));
    if (panels) panels.top()->frame(time.real_seconds);
    if (plaza_ && std::exchange(cannot_save_, session.cannot_save()) != session.cannot_save())
        plaza_->refresh();
    if (panels && session.cannot_save() && !testimony_.speaks() && testimony_.has_room(panels.top()->plate()))
        hint(t("nothing_is_saved"));  // the plaza's own line is hidden
    time_s_ += time.seconds;
    if (!shows_classes()) {
        if (!panels) duel_.frame(time);
        courtyard_.excitement = duel_.excitement();
        return;
    }
    practice_.show_class(menu_->class_shown());
    practice_.step(time.seconds);
}

// --- drawing ---

// The first frame doesn't wait until everybody is loaded, so that the menu responds at once.
static constexpr double first_picture_s = 0.02;

void HavenScreen::draw(Canvas& canvas) {
    if (!panels || !panels.top()->covers_screen()) {
        courtyard_.draw(canvas, time_s_);
        draw_people(canvas);
        if (time_s_ >= first_picture_s && !shows_classes()) duel_.draw(canvas);
    }
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    if (!menu_mode()) HavenPlaza::draw_dock_shade(canvas);
    ControlScreen::draw(canvas);
}

void HavenScreen::draw_people(Canvas& canvas) const {
    if (time_s_ < first_picture_s) return;
    auto scope = canvas.push();
    canvas.program(courtyard_.people_program());
    for (const Station& station : stations())
        draw_resident(canvas, {.role = station.figure,
                               .at = station.at,
                               .accent = station.accent,
                               .highlighted = !menu_mode() && is_chosen(station.name),
                               .beat = std::fmod(time_s_ / station.breath_s, 1.0)});
    if (shows_classes()) practice_.draw(canvas);
    if (!menu_mode()) hunter_.draw(canvas, time_s_);
}

std::vector<std::string> HavenScreen::state_lines() const {
    auto lines = ControlScreen::state_lines();
    if (menu_) {
        lines.push_back("class " + menu_->class_shown());
        if (const TitleCinematic* chronicle = menu_->cinematic())
            lines.push_back(fmt::format("shot {}", chronicle->shot_index() + 1));
        for (const SaveListRow& save : menu_->saves())
            lines.push_back(fmt::format("saved {}, {}, level {}", save.name, save.class_id, save.level));
        return lines;
    }
    const Vec2 at = glm::round(hunter_.walk.at);
    lines.emplace_back("in the Haven");
    lines.push_back(fmt::format("hunter {}", session.player_name()));
    lines.push_back(fmt::format("at {} {}", at.x, at.y));
    lines.push_back(fmt::format("near {}", nearby_.empty() ? "nobody" : nearby_));
    lines.push_back(fmt::format("says {}", testimony_.speaker()));
    lines.push_back(fmt::format("open {}", panels ? panels.top()->name() : "nothing"));
    lines.emplace_back(duel_.paused ? "the duel waits" : "the duel goes on");
    return lines;
}

}
