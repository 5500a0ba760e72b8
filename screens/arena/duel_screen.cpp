#include "screens/arena/duel_screen.hpp"

#include "engine/base/log.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/page.hpp"
#include "game/arena/requests.hpp"
#include "game/stage/countdown.hpp"
#include "screens/arena/trace_ghosts.hpp"
#include "view/kit/combat_hud.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/enemy_health.hpp"

#include <fmt/format.h>

namespace qf {

// --- which duels to show ---

static MatchPlan with_intro(MatchPlan plan) {
    plan.waits_s = 1;
    return plan;
}

static bool nobody_can_fight(MatchPlan plan) {
    plan.record_dir.clear();
    return !Match(plan).begin_duel();
}

WatchedDuels watched_duels(const Arguments& given) {
    WatchedDuels watched{.say = [](std::string_view line) { fmt::print("{}\n", line), std::fflush(stdout); }};
    const MatchRequest asked = MatchRequest::of(given);
    watched.out = asked.out;
    if (given.has("replay")) {
        const auto trace = ArenaTrace::read(given.option("replay"));
        if (!trace) return watched;
        watched.say(trace->loaded_line(given.option("replay")));
        watched.replayed = std::make_shared<const ArenaTrace>(*trace);
        watched.rotation = {with_intro(replay_of(watched.replayed))};
    } else if (!asked.a.empty()) {
        watched.rotation = {with_intro(asked.plan())};
    } else {
        for (const auto& [a, b] : build_catalog().rotation) {
            MatchRequest next = asked;
            next.a = a, next.b = b;
            watched.rotation.push_back(with_intro(next.plan()));
        }
    }
    if (watched.rotation.empty()) log::error("arena: no matchups (builds.json missing or empty)");
    std::erase_if(watched.rotation, nobody_can_fight);
    return watched;
}

// The viewer's actions, with their keys while a keyboard is in use.
class DuelScreen::Buttons : public ui::Page {
public:
    Buttons(DuelScreen& screen, Actions& actions)
        : screen_(screen),
          actions_(actions),
          device_changed_(actions.device_changed.connect([this] { refresh(); })) {
        anchored(ui::Anchor::all());
    }

private:
    void build() override {
        auto& row = add<ui::Row>(4).anchored(ui::Anchor::point({0.5f, 1}, {0, -4}));
        add_button(row, "NextFight", lang::t("arena_next"), printed_name(Key::n),
                   [this] { screen_.begin_match(screen_.number_ + 1); });
        add_button(row, "FightAgain", lang::t("arena_again"), printed_name(Key::r),
                   [this] { screen_.begin_match(screen_.number_); });
        add_button(row, "FightSpeed", lang::t("arena_speed", screen_.steps_at_once_), "1 2 3", [this] {
            screen_.set_speed(screen_.steps_at_once_ == 4 ? 1 : 2 * screen_.steps_at_once_);
        });
        add_button(row, "LeaveArena", lang::t("arena_leave"), printed_name(Key::q),
                   [this] { screen_.go(screen_.watched_.next_screen); });
    }
    void add_button(Control& row, std::string_view name, std::string_view text, std::string_view key,
                    std::function<void()> act) {
        const bool keys = actions_.device() == InputDevice::keyboard;
        row.add<ui::Button>(keys ? fmt::format("{} · {}", text, key) : std::string(text))
            .named(name)
            .allows_quick_presses()
            .min_size(120, 20)
            .on_press(std::move(act));
    }

    DuelScreen& screen_;
    const Actions& actions_;
    Connection device_changed_;
};

DuelScreen::DuelScreen(const Devices& devices, WatchedDuels watched) : watched_(std::move(watched)) {
    Buttons& buttons = controls.root().add<Buttons>(*this, devices.input.actions);
    buttons_ = &buttons;
    begin_match(0);
}

// --- one duel after another ---

// If a net no longer exists, the next match begins. If none can be fought, the screen is left.
void DuelScreen::begin_match(std::size_t number) {
    for (std::size_t tries = 0; tries < watched_.rotation.size(); ++tries, ++number) {
        number_ = number;
        view_.reset(), jolts_.reset();
        duel_.reset();
        MatchPlan plan = watched_.rotation[number % watched_.rotation.size()];
        if (!watched_.replayed) plan.seed += number;  // otherwise each round would show the same duels
        match_.emplace(std::move(plan));
        begin_duel();
        if (!duel_) continue;
        for (MatchPlan& later : watched_.rotation)
            later.record_dir.clear();  // or it would replace these files
        return;
    }
    go(watched_.next_screen);
}

void DuelScreen::begin_duel() {
    constexpr float end_s = 1.4f;
    view_.reset(), jolts_.reset();
    ends_in_s_ = end_s;
    duel_ = match_->begin_duel();
    if (duel_) view_.emplace(duel_->stage, nullptr), jolts_.emplace(duel_->stage);
    if (watched_.replayed) drift_.emplace(watched_.replayed);
}

void DuelScreen::finish_duel() {
    if (!match_->is_over()) return begin_duel();
    if (watched_.say) {
        watched_.say(line_of(match_->results));
        if (drift_) watched_.say(drift_->verdict(match_->results.episodes.back()));
    }
    write_results(watched_.out, match_->results);
    begin_match(number_ + 1);
}

void DuelScreen::game_input(InputEvent& event) {
    using Kind = InputEvent::Kind;
    if (!event.pressed || event.repeat) return;
    if (event.kind == Kind::pad_button && event.pad_button == PadButton::a) return begin_match(number_ + 1);
    if (event.kind == Kind::pad_button && event.pad_button == PadButton::b) return go(watched_.next_screen);
    if (event.kind != Kind::key) return;
    switch (event.key) {
        case Key::escape:
        case Key::q: return go(watched_.next_screen);
        case Key::n: return begin_match(number_ + 1);
        case Key::r: return begin_match(number_);
        case Key::digit_1: return set_speed(1);
        case Key::digit_2: return set_speed(2);
        case Key::digit_3: return set_speed(4);
        default: break;
    }
}

void DuelScreen::set_speed(int steps_at_once) {
    steps_at_once_ = steps_at_once;
    buttons_->refresh();
}

void DuelScreen::fixed_step(double) {
    for (int i = 0; i < steps_at_once_ && duel_; ++i) {
        const bool was_decided = is_decided();
        duel_->step();
        jolts_->step(camera_.center);
        if (drift_ && !duel_->waits()) drift_->measure(duel_->duel);
        if (!is_decided()) continue;
        if (!was_decided) match_->end_duel(*duel_);
        ends_in_s_ = counted_down(ends_in_s_, Body::step_s);
        if (ends_in_s_ <= 0) finish_duel();
    }
}

// --- drawing ---

void DuelScreen::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    if (!duel_) return;
    view_->frame(time);
    follow(static_cast<float>(time.seconds));
}

void DuelScreen::follow(float seconds) {
    const Body *a = duel_->duel.fighter(0).body(), *b = duel_->duel.fighter(1).body();
    if (!a || !b) return;
    constexpr float between_plates = 210, plates_push = 14;  // keeps the plates from hiding fighters
    const float apart = glm::distance(a->place, b->place), above = std::abs(a->place.y - b->place.y);
    const float zoom = std::min(glm::clamp(230 / std::max(apart, 120.0f), 0.75f, 1.5f),
                                between_plates / std::max(above, 1.0f));
    const Vec2 middle = (a->place + b->place) / 2.0f - Vec2(0, plates_push / camera_.zoom);
    camera_.center = lerp(camera_.center, middle, std::min(4 * seconds, 1.0f));
    camera_.zoom += (zoom - camera_.zoom) * std::min(2 * seconds, 1.0f);
}

void DuelScreen::draw(Canvas& canvas) {
    if (!duel_) return;
    Camera camera = camera_;
    camera.center += jolts_->shake();
    draw_floor(canvas, camera);
    view_->draw(canvas, camera);
    if (drift_) {
        auto scope = canvas.push();
        canvas.transform(camera.to_canvas());
        canvas.depth(depth::own_hunter);
        draw_ghosts(canvas, *drift_, duel_->duel);
    }
    draw_plates(canvas);
}

void DuelScreen::draw_floor(Canvas& canvas, const Camera& camera) const {
    constexpr float night_around = 2000;
    const float radius = duel_->floor.radius, side = 2 * radius + night_around;
    canvas.view({.time = static_cast<float>(std::fmod(duel_->stage.real_time, 3600.0))});
    auto scope = canvas.push();
    canvas.depth(depth::ground);
    canvas.transform(camera.to_canvas());
    canvas.quads(floor_, std::array{Quad{Transform::scale(Vec2(side)), {}, {radius, side}}});
}

std::string DuelScreen::standing() const {
    if (drift_) {
        const ArenaTrace& trace = drift_->trace();
        return fmt::format("REPLAY {}  t {}/{}   {}", trace.policy.substr(trace.policy.rfind('/') + 1),
                           drift_->frame(), trace.frames.size(), drift_->summary());
    }
    const MatchResults& results = match_->results;
    return fmt::format("ARENA  ep {}/{}   {} : {} ({} draws)   {}", duel_number(), match_->plan.episodes,
                       results.wins_a, results.wins_b, results.draws,
                       duel_->waits() ? "INTRO"
                       : is_decided() ? "END"
                                      : "");
}

std::size_t DuelScreen::duel_number() const { return match_->results.episodes.size() + !is_decided(); }

void DuelScreen::draw_plates(Canvas& canvas) {
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    const Rect at{{6, 4}, {628, 18}};
    combat_hud::draw_plate(canvas, at);
    const TextStyle style{.size = theme::size_body, .color = theme::pale, .align = Align::center};
    canvas.text(standing(), {at.center().x, combat_hud::baseline(style, at)}, style);
    for (std::size_t side : {0u, 1u}) draw_bar(canvas, side);
    ControlScreen::draw(canvas);
}

void DuelScreen::draw_bar(Canvas& canvas, std::size_t side) const {
    constexpr Vec2 size(220, 24);
    const ArenaFighter& fighter = duel_->duel.fighter(side);
    const bool right = side == 1;
    const Rect bar{{right ? 640 - 6 - size.x : 6, 24}, size};
    combat_hud::draw_plate(canvas, bar, duel_tints[side]);
    canvas.text(
        fmt::format("{}  ·  {}", lang::pick(fighter.def().name), fighter.policy_id()),
        bar.pos + Vec2(right ? size.x - 5 : 5, 10),
        {.size = theme::size_body, .color = theme::pale, .align = right ? Align::right : Align::left});
    enemy_health::draw_bar(canvas, {bar.pos + Vec2(3, 12), {size.x - 6, 9}}, fighter.health(), BarStyle::duo,
                           duel_tints[side].mixed(Color(0x302330), 0.16f), right);
}

std::vector<std::string> DuelScreen::state_lines() const {
    if (!duel_) return {"nobody fights"};
    const Duel& duel = duel_->duel;
    const MatchResults& results = match_->results;
    return {fmt::format("{} against {}", duel.fighter(0).def().name.en, duel.fighter(1).def().name.en),
            fmt::format("duel {} of {}", duel_number(), match_->plan.episodes),
            fmt::format("{} decided", results.episodes.size()), duel_->waits() ? "they wait" : "they fight"};
}

}
