#include "screens/packs/packs_console.hpp"

#include "engine/app/display.hpp"
#include "screens/packs/packs_page.hpp"

namespace qf {

PacksmithConsole::PacksmithConsole(Devices& devices, const files::Path& repository)
    : window_(devices.display),
      desk_(repository, devices.jobs, [this](const files::Path& png) { return sheet_.load(png); }) {
    controls.root().add<PacksPage>(desk_, sheet_, [this] { go("title"); }).named("Console");
    controls.focus("BackToTitle");
}

void PacksmithConsole::frame_step(const FrameTime& time) {
    const bool news = desk_.step(time.real_seconds);
    if (auto* page = controls.root().find<PacksPage>("Console")) {
        if (news) page->refresh();
        page->show_frame();
    }
    ControlScreen::frame_step(time);
}

std::vector<std::string> PacksmithConsole::state_lines() const {
    auto lines = ControlScreen::state_lines();
    lines.push_back("pack " + desk_.chosen());
    lines.push_back("note " + desk_.note);
    lines.push_back("art " + desk_.art().note());
    return lines;
}

}
