#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/app/devices.hpp"
#include "engine/base/arguments.hpp"
#include "game/arena/trace.hpp"
#include "view/bodies/duel_view.hpp"
#include "view/effects/jolts.hpp"

namespace qf {

// The duels to show, and what to do with their results.
struct WatchedDuels {
    std::vector<MatchPlan> rotation;                           // shown in turn, forever
    std::shared_ptr<const ArenaTrace> replayed = nullptr;      // set if the only match is a replay
    std::function<void(std::string_view line)> say = nullptr;  // reports the result of each match
    std::string next_screen = "";                              // the screen after this one; "": none
    std::string out;                                           // the file for the results; "": none
};

// What a command line asks for: the catalogue's pairs, one pair with `--a BUILD --b BUILD --policy-a P
// --policy-b P --episodes N`, or a recorded duel with `--replay TRACE`. If it can't be shown, the rotation is
// empty and the log says why.
WatchedDuels watched_duels(const Arguments& given);

// Duels in a window: a camera that follows both fighters, their health bars, and the score.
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
    void finish_duel();  // called a moment after the duel is decided
    bool is_decided() const { return duel_->duel.outcome() != Duel::Outcome::open; }
    std::size_t duel_number() const;  // starts at 1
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
