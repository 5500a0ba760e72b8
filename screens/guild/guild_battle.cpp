/*
 * Plays the battle in fixed steps of GuildBattle::step_s inside frames of varying length, and
 * turns keys, stick, shoulder button and finger into a direction and a strike for each step. A
 * step moves the battle first, and then the view and the sound look at it. The time left over
 * after the last step goes to hero and view as a fraction of a step, so that they can draw between
 * two steps. The HUD reads a snapshot at intervals of at least 0.12 s. A win is recorded from that
 * refresh, or on leaving, and counts once for each battle.
 */
#include "screens/guild/guild_battle.hpp"

#include "game/session/guild_victories.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

namespace qf {

using Result = GuildBattle::Result;

// The HUD belongs to the tree of controls, and hud_ only points to it. The two connections are
// declared last in the class, so they are destroyed before hero_, which their callbacks use.
GuildBattleScene::GuildBattleScene(const ScreenNeeds& needs)
    : needs_(needs),
      hero_(needs.session),
      sound_(needs.devices.audio),
      hud_(&controls.root().add<BattleHud>(
          needs, [this] { restart(); }, [this] { go("haven"); })),
      victories_(guild_victories::count(needs.session)),
      mark_changed_(
          needs.session.indicator_choice_changed.connect([this](std::string_view) { hero_.update_mark(); })),
      themes_changed_(needs.session.indicator_themes_changed.connect([this] { hero_.update_mark(); })) {
    hud_->anchored(ui::Anchor::all());
    hud_->refresh();
    controls.settle();
    refresh_hud();
    controls.settle();
    controls.focus(nullptr);  // so that the first keys move the hunter
}

// Everything counted for the old battle goes back to 0 with it. If seen_strikes_ kept its value,
// the first step would take the difference for a new strike. shown_ needs no reset, since
// refresh_hud replaces it with the result of the new battle.
void GuildBattleScene::restart() {
    battle_.reset();
    view_.clear();
    hero_.rest();
    unsimulated_s_ = hud_s_ = next_try_s_ = 0;
    seen_strikes_ = 0;
    recorded_ = false;
    controls.focus(nullptr);
    refresh_hud();
}

// --- input: stick and arrow keys move the hunter, unless a control has the focus ---

void GuildBattleScene::overlay_input(InputEvent& event) {
    ControlScreen::overlay_input(event);
    if (event.kind == InputEvent::Kind::pad_axis && event.axis == PadAxis::left_x) stick_.x = event.amount;
    if (event.kind == InputEvent::Kind::pad_axis && event.axis == PadAxis::left_y) stick_.y = event.amount;
    if (event.kind == InputEvent::Kind::pad_button && event.pad_button == PadButton::right_shoulder)
        shoulder_held_ = event.pressed;
    // game_input sets finger_, and a move only updates one that is set, so a mouse that merely
    // hovers doesn't lead the hunter.
    if (event.kind == InputEvent::Kind::mouse_button && !event.pressed) finger_.reset();
    if (event.kind == InputEvent::Kind::mouse_move && finger_) finger_ = event.place;
}

// Keeps back what leads the hunter: pad axes at all times, and arrow keys while no control has the
// focus. Once one has it, the arrows move between controls again.
void GuildBattleScene::control_input(InputEvent& event) {
    const auto command = event.kind == InputEvent::Kind::key ? ui::command_of(event) : std::nullopt;
    const bool arrow = command && ui::way_of(*command), stick = event.kind == InputEvent::Kind::pad_axis;
    if (stick || (arrow && !controls.focused())) return;
    controls.control_input(event);
}

void GuildBattleScene::game_input(InputEvent& event) {
    if (!event.pressed || event.repeat) return;
    if (needs_.devices.input.actions.matches(event, "ui_cancel")) return go("haven");
    if (event.kind != InputEvent::Kind::mouse_button) return;
    // Frees the arrow keys for the hunter again. Only a press from the emulated mouse also sets
    // finger_.
    controls.focus(nullptr);
    if (event.device == InputEvent::emulated) finger_ = event.place;
}

// Keys win over the stick, which counts from a tilt of 0.24. A finger wins over both, unless it is
// within 6 canvas units of the hunter: there it is ignored, so the hunter doesn't jitter around
// it.
Vec2 GuildBattleScene::direction() const {
    constexpr float dead_zone = 0.24f, there = 6;
    const Actions& actions = needs_.devices.input.actions;
    Vec2 direction(actions.strength("move_right") - actions.strength("move_left"),
                   actions.strength("move_down") - actions.strength("move_up"));
    if (direction == Vec2(0) && glm::length(stick_) >= dead_zone) direction = stick_;
    if (finger_) {
        const Vec2 to = *finger_ - BattleView::on_canvas(battle_.hero_position(1));
        if (glm::length(to) > there) direction = direction_of(to);
    }
    // Shortens what is longer than 1 and leaves the rest: (1, 1) becomes about (0.71, 0.71), so
    // diagonals aren't faster, while a stick at (0.5, 0) still gives half.
    return direction / std::max(glm::length(direction), 1.0f);
}

// A press that began on a control doesn't reach the action.
bool GuildBattleScene::strikes() const {
    return needs_.devices.input.actions.held("attack") || shoulder_held_;
}

// --- time ---

void GuildBattleScene::frame_step(const FrameTime& time) {
    constexpr double most_s = 0.15, hud_every_s = 0.12;
    ControlScreen::frame_step(time);
    time_s_ += time.seconds;
    // Time beyond 0.15 s is dropped, so a long stall doesn't cause a burst of steps. After a frame
    // of 2 s with nothing left over, 0.15 s are played and 1.85 s are lost.
    unsimulated_s_ = std::min(unsimulated_s_ + time.seconds, most_s);
    while (unsimulated_s_ >= GuildBattle::step_s) {
        step_battle();
        unsimulated_s_ -= GuildBattle::step_s;
    }
    // The loop has left less than one step, so the fraction is below 1.
    hero_.frame(battle_, static_cast<float>(unsimulated_s_ / GuildBattle::step_s),
                static_cast<float>(time.seconds));
    hud_s_ += time.seconds, next_try_s_ -= time.seconds;
    if (hud_s_ < hud_every_s) return;
    hud_s_ = 0;
    refresh_hud();
    controls.settle();
}

void GuildBattleScene::step_battle() {
    battle_.step(direction(), strikes());
    view_.step(battle_);
    sound_.step(battle_);
    const int strikes = battle_.snapshot().strikes;
    // Compares the count with that of the step before. Several strikes within one step would show
    // as one.
    if (std::exchange(seen_strikes_, strikes) != strikes) hero_.strike();
}

void GuildBattleScene::refresh_hud() {
    const GuildBattle::Snapshot now = battle_.snapshot();
    // Comes before tell, so that the HUD gets the new count at once. Until the win is recorded, it
    // gets no count.
    if (now.result == Result::won && next_try_s_ <= 0) record_victory();
    // The exchange stands first so that shown_ is kept up to date even without a gamepad. The
    // focus moves only when the result changes, so later refreshes don't pull it back.
    if (std::exchange(shown_, now.result) != now.result && now.result != Result::open &&
        needs_.devices.input.gamepad())
        controls.focus("GuildRestart");  // so that one press starts the next battle
    hud_->tell({now, recorded_ ? std::optional(victories_) : std::nullopt});
}

// Tries again later if it fails, since a full disk may have room again.
void GuildBattleScene::record_victory() {
    constexpr double try_again_s = 4;
    if (recorded_ || !needs_.session.plays_alone()) return;
    // Set before the attempt, so that a failed one isn't repeated at each refresh. recorded_ keeps
    // a win from being added twice.
    next_try_s_ = try_again_s;
    recorded_ = guild_victories::add(needs_.session);
    if (recorded_) victories_ = guild_victories::count(needs_.session);
}

// Doesn't wait for next_try_s_, since this is the last chance: the player may leave before the
// next refresh or between two attempts.
void GuildBattleScene::leave() {
    if (battle_.snapshot().result == Result::won) record_victory();
}

// --- drawing ---

void GuildBattleScene::draw(Canvas& canvas) {
    canvas.rect({{0, 0}, canvas.size()}, Color(0x0b1518));
    view_.draw(canvas, battle_, static_cast<float>(unsimulated_s_ / GuildBattle::step_s), time_s_);
    hero_.draw(canvas, time_s_);
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    ControlScreen::draw(canvas);
}

std::vector<std::string> GuildBattleScene::state_lines() const {
    // The value of the result is the index here, so the names must keep the order of Result, and a
    // new result needs a name too.
    constexpr std::array<std::string_view, 3> results{"open", "won", "lost"};
    const GuildBattle::Snapshot now = battle_.snapshot();
    auto lines = ControlScreen::state_lines();
    lines.push_back(fmt::format("battle {}", results[static_cast<std::size_t>(now.result)]));
    lines.push_back(fmt::format("allies {}", now.allies));
    lines.push_back(fmt::format("enemies {}", now.enemies));
    lines.push_back(fmt::format("strikes {}", now.strikes));
    lines.push_back(fmt::format("victories {}", victories_));
    lines.push_back(fmt::format("mark {}", hero_.mark()));
    lines.push_back(fmt::format("ring {}", hero_.shows_strike() ? "shown" : "hidden"));
    if (hero_.is_down()) lines.emplace_back("the hunter lies");
    return lines;
}

}
