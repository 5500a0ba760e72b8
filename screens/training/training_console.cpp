#include "screens/training/training_console.hpp"

#include "engine/app/display.hpp"
#include "screens/training/console_page.hpp"

namespace qf {

TrainingConsole::TrainingConsole(Devices& devices, TrainingDesk& desk)
    : window_(devices.display), desk_(desk) {
    controls.root().add<ConsolePage>(desk_, [this] { go("title"); }).named("Console");
    controls.focus("ArenaBack");
}

void TrainingConsole::frame_step(const FrameTime& time) {
    constexpr double every_s = 0.5;
    if ((until_step_s_ -= time.real_seconds) <= 0) {
        until_step_s_ = every_s;
        desk_.step();
        if (auto* page = controls.root().find<ConsolePage>("Console")) page->refresh();
    }
    ControlScreen::frame_step(time);
}

std::vector<std::string> TrainingConsole::state_lines() const {
    auto lines = ControlScreen::state_lines();
    lines.emplace_back(desk_.busy() ? "a job runs" : "no job runs");
    lines.push_back("note " + desk_.note);
    return lines;
}

}
