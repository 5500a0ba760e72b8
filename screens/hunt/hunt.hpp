#pragma once

#include "engine/app/control_screen.hpp"
#include "game/hunt/hunt.hpp"
#include "screens/hunt/hunt_play.hpp"

namespace qf {

// The hunt on the screen: first a bar while the world is made, then the play.
class HuntScreen : public ControlScreen {
public:
    HuntScreen(const ScreenNeeds& needs, HuntPlan plan);

    void overlay_input(InputEvent& event) override;
    void control_input(InputEvent& event) override;
    void game_input(InputEvent& event) override;
    void fixed_step(double real_seconds) override;
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;
    float time_scale() const override { return play_ ? play_->time_scale() : 1; }
    void leave() override;
    std::vector<std::string> state_lines() const override;

    Hunt& hunt() { return hunt_; }
    const HuntPlay* play() const { return play_ ? &*play_ : nullptr; }  // none while the world is made

private:
    void draw_boot(Canvas& canvas) const;

    ScreenNeeds needs_;
    Hunt hunt_;
    std::optional<OwnHunt> played_;
    std::optional<HuntPlay> play_;
};

}
