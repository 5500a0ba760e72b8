#pragma once

#include "engine/app/screen.hpp"
#include "engine/ui/interface.hpp"

namespace qf {

// A screen with controls. It passes input and time on to them, and draws them on top of everything else.
class ControlScreen : public Screen {
public:
    ui::Interface controls;

    void overlay_input(InputEvent& event) override { controls.overlay_input(event); }
    void control_input(InputEvent& event) override { controls.control_input(event); }
    void frame_step(const FrameTime& time) override { controls.frame_step(time.real_seconds); }
    void draw(Canvas& canvas) override { controls.draw(canvas); }
    std::optional<ui::TextTarget> text_target() const override { return controls.text_target(); }

    std::vector<NamedControl> named_controls() const override;
    std::vector<std::string> state_lines() const override;  // which control has the focus
};

}
