#include "screens/hunt/hunt_play.hpp"

#include "engine/audio/audio.hpp"
#include "engine/text/lang.hpp"
#include "game/settings/display.hpp"
#include "screens/hunt/key_help.hpp"
#include "screens/hunt/pause_menu.hpp"
#include "view/kit/depths.hpp"

namespace qf {

using Kind = InputEvent::Kind;

HuntPlay::HuntPlay(Hunt& hunt, const Given& given, std::function<void()> leave)
    : hunt_(hunt),
      given_(given),
      leave_(std::move(leave)),
      player_(hunt.player()),
      input_(given.devices.input.actions),
      ui_pointer_(given.devices.input.actions),
      touch_(given.devices.input.actions),
      jolts_(hunt.stage()),
      governor_(given.devices.display),
      sound_(given.devices.audio, hunt.stage()),
      camera_(hunt.world()),
      marks_({player_, input_, given.session, given.keys}),
      hud_(given.controls.root().add<HuntHud>(
          HuntHud::Shown{player_, given.session, given.keys, input_, marks_})),
      hints_(hunt.stage().hear<FieldHint>([this](const FieldHint& told) {
          if (told.who == player_.id()) hud_.hint(ProtoLang::t(told.key, told.amount));
      })) {
    hud_.on_slot = [this](CastSlot slot) { input_.press_cast_slot(slot, control_event_, player_); };
    hud_.on_flask = [this] { player_.intent.press(Act::flask); };
}

// --- input: the hunter's hands come first, then the controls, then the rest of the hunt ---

void HuntPlay::overlay_input(InputEvent& event) {
    const bool away =
        (event.kind == Kind::window_focus && !event.pressed) || (event.kind == Kind::pause && event.pressed);
    const bool pad_gone = event.kind == Kind::pad_connected && !event.pressed &&
                          input_.cast_input.pad_disconnected(event.device);
    if (away || pad_gone) forget_input();
    if (event.kind == Kind::mouse_button)
        ui_pointer_.track_ui_pointer(event, hud_.covers(event.place) || paused());
    if (!event.pressed && given_.devices.input.actions.means(event, "attack")) keeps_attack_ = false;
    if (!paused() && touch_.take(event, given_.controls.rect().size)) {
        input_.take_early(event, player_);
        event.taken = true;
    } else if (input_.take_early(event, player_)) {
        event.taken = true;
    }
}

// Keys and sticks move the hunter, unless a panel is open that they can choose on.
void HuntPlay::control_input(InputEvent& event) {
    const bool points =
        event.kind == Kind::mouse_button || event.kind == Kind::mouse_move || event.kind == Kind::wheel;
    if (!points && !paused()) return;
    control_event_ = event;
    const bool was_paused = paused();
    if (was_paused && asks_for(event, panel_->toggled_by))
        panel_->close();
    else
        given_.controls.control_input(event);
    if (was_paused && event.kind != Kind::mouse_move) event.taken = true;
}

void HuntPlay::game_input(InputEvent& event) {
    if (paused()) return;
    if (const float nearer = camera_.input_delta(event); nearer != 0) {
        if (!player_.dead && !over_control()) camera_.scroll(event.place, nearer);
        event.taken = true;
        return;
    }
    const bool points = event.kind == Kind::mouse_button || event.kind == Kind::touch;
    const std::optional<Vec2> at =
        points ? std::optional(camera_.camera().to_world(event.place)) : std::nullopt;
    if (input_.take_late(event, player_, at) || take_action(event)) event.taken = true;
}

bool HuntPlay::take_action(const InputEvent& event) {
    ui::Layer& above = given_.controls.above();
    if (asks_for(event, "toggle_keybinds")) return open(above.add<KeyHelp>(given_.keys)), true;
    if (asks_for(event, "toggle_debug")) return debug_line_.toggle(), true;
    // On a gamepad one button cancels and dodges: here it dodges.
    if (!asks_for(event, "ui_cancel") || asks_for(event, "dodge")) return false;
    return open(above.add<PauseMenu>(leave_)), true;
}

bool HuntPlay::asks_for(const InputEvent& event, std::string_view action) const {
    return event.pressed && !event.repeat && given_.devices.input.actions.means(event, action);
}

bool HuntPlay::over_control() const { return hud_.covers(given_.devices.input.pointer()); }

Pointing HuntPlay::pointing() const {
    return {.at = pointer(),
            .touch_aim = touch_.aim(),
            .over_control = over_control(),
            .owns_attack = ui_pointer_.ui_owns_pointer(MouseButton::left),
            .owns_dodge = ui_pointer_.ui_owns_pointer(MouseButton::right)};
}

void HuntPlay::forget_input() {
    touch_.let_go();
    player_.clear_input_buffers();
    input_.cast_input.reset();
    release_gameplay_actions(given_.devices.input.actions);
    input_.resume_gameplay_input();
}

// --- panels: the hunt goes on behind them, but the hunter stands ---

void HuntPlay::open(BlockingPanel& panel) {
    panel.anchored(ui::Anchor::all());
    panel.closed = [this] { panel_ = {}, sync_gameplay_input(); };
    panel_ = ui::Handle<BlockingPanel>(&panel);
    touch_.let_go();
    sync_gameplay_input();
}

void HuntPlay::sync_gameplay_input() {
    if (paused() == player_.input_blocked) return;
    Actions& actions = given_.devices.input.actions;
    player_.input_blocked = paused();
    player_.clear_input_buffers();
    if (paused()) {
        keeps_attack_ = actions.held("attack") && !input_.cast_input.blocks_attack() &&
                        !ui_pointer_.ui_owns_pointer(MouseButton::left);
        input_.cast_input.cancel();
        return;
    }
    release_gameplay_actions(actions, keeps_attack_);
    input_.resume_gameplay_input();
}

// --- time ---

void HuntPlay::fixed_step(double real_seconds) {
    input_.point(pointing());
    input_.step(player_);
    hunt_.step(real_seconds);
    jolts_.step();
    if (marks_.step()) sound_.play_ui(Sfx::pickup, -24);
    hud_.step();
}

void HuntPlay::frame_step(const FrameTime& time) {
    constexpr float eagerness = 6;
    const auto seconds = static_cast<float>(time.real_seconds);
    jolts_.frame(time.real_seconds);
    if (view_) view_->frame(time);
    watched_at_ = player_.drawn_at(time.share);
    if (!player_.dead) lookahead_ = lerp(lookahead_, lookahead_target(), 1 - std::exp(-eagerness * seconds));
    debug_line_.frame(time.real_seconds, hunt_.stage());
    camera_.follow({watched_at_, lookahead_, jolts_.shake(), seconds});
    given_.devices.audio.listen_from(camera_.camera().center);
    player_.sight = {camera_.camera().canvas, camera_.camera().zoom};
    if (given_.devices.display.has_window()) govern_rendering(time.real_seconds);
}

void HuntPlay::govern_rendering(double real_seconds) {
    constexpr int crowded = 20;
    const Stage& stage = hunt_.stage();
    const Rect seen = player_.sight.around(camera_.camera().center);
    governor_.frame(real_seconds, {.creatures = stage.creatures.all().size(),
                                   .warnings = stage.telegraphs.has_crowded_warnings(crowded, seen)});
}

// The view leans towards where the player points.
Vec2 HuntPlay::lookahead_target() const {
    constexpr float share = 0.12f, farthest = 40;
    if (input_.cast_input.device() != CastInput::Device::keyboard) return {0, 0};
    const Vec2 lean = (given_.devices.input.pointer() - camera_.camera().canvas * 0.5f) * share;
    return lean * std::min(farthest / std::max(glm::length(lean), 1.0f), 1.0f);
}

void HuntPlay::draw(Canvas& canvas) {
    camera_.show_on(canvas.size(), canvas.window_scale());
    if (!view_)
        view_.emplace(hunt_.stage(), hunt_.world(), given_.devices.jobs, hunt_.stage().ref<Body>(player_));
    view_->draw(canvas, camera_.camera(), hunt_.day_s);
    {
        auto scope = canvas.push();
        canvas.transform(camera_.camera().to_canvas());
        marks_.draw(canvas, watched_at_);
    }
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    touch_.draw(canvas);
    given_.controls.draw(canvas);
    debug_line_.draw(canvas);
}

}
