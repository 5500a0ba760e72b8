#pragma once

#include "engine/app/screen.hpp"

namespace qf {

// The first thing to be seen: the game's name over a quiet night.
class WelcomeScreen : public Screen {
public:
    explicit WelcomeScreen(bool keeps_things) : keeps_things_(keeps_things) {}

    void game_input(InputEvent& event) override;
    void frame_step(const FrameTime& time) override { age_ += time.seconds; }
    void draw(Canvas& canvas) override;
    std::vector<std::string> state_lines() const override;

private:
    bool keeps_things_;  // false: the user folder can't be written, and the player is told
    double age_ = 0;
};

}
