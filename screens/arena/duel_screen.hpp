#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/app/devices.hpp"
#include "engine/base/arguments.hpp"
#include "game/arena/trace.hpp"
#include "view/bodies/duel_view.hpp"
#include "view/effects/jolts.hpp"

namespace qf {

// What there is to watch, and who reads along.
struct WatchedDuels {
    std::vector<MatchPlan> rotation;                           // one after the other, for ever
    std::shared_ptr<const ArenaTrace> replayed = nullptr;      // of the one match that is a replay
    std::function<void(std::string_view line)> say = nullptr;  // how each match ended
    std::string next_screen = "";                              // the screen after this one; "": none
    std::string out;                                           // "": its results go into no file
};

// What a command line asks for: those who meet by the catalogue, with `--a BUILD --b BUILD --policy-a P
// --policy-b P --episodes N` these two, with `--replay TRACE` a duel that was fought before. An empty
// rotation when that can't be shown, which the log says.
WatchedDuels watched_duels(const Arguments& given);

// Duels in a window: a camera that follows both, their bars, and how the match stands.
class DuelScreen : public ControlScreen {
public:
    DuelScreen(const Devices& devices, WatchedDuels watched);

    void game_input(InputEvent& event) override;
    void fixed_step(double real_seconds) override;
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;
    std::vector<std::string> state_lines() const override;

private:
    class Buttons;
    void begin_match(std::size_t number);
    void begin_duel();
    void set_speed(int steps_at_once);
    void finish_duel();  // once its end was seen
    bool is_decided() const { return duel_->duel.outcome() != Duel::Outcome::open; }
    std::size_t duel_number() const;  // from 1
    void follow(float seconds);
    std::string standing() const;
    void draw_floor(Canvas& canvas, const Camera& camera) const;
    void draw_plates(Canvas& canvas);
    void draw_bar(Canvas& canvas, std::size_t side) const;

    WatchedDuels watched_;
    ui::Handle<Buttons> buttons_;
    std::size_t number_ = 0;  // of the match in the rotation
    std::optional<Match> match_;
    std::unique_ptr<DuelStage> duel_;
    std::optional<DuelView> view_;
    std::optional<Jolts> jolts_;
    std::optional<TraceDrift> drift_;
    Camera camera_;
    Program floor_{"arena_floor"};
    int steps_at_once_ = 1;
    float ends_in_s_ = 0;
};

}
