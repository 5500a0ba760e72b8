#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/app/devices.hpp"
#include "game/packs/pack_desk.hpp"
#include "screens/packs/sheet_pictures.hpp"
#include "screens/panels/console_window.hpp"

namespace qf {

// The console in which developers review packs of new content.
class PacksmithConsole : public ControlScreen {
public:
    PacksmithConsole(Devices& devices, const files::Path& repository);

    void frame_step(const FrameTime& time) override;
    std::vector<std::string> state_lines() const override;
    bool works() const { return desk_.busy() || desk_.waits(); }

private:
    ConsoleWindow window_;
    PackSheet sheet_;
    PackDesk desk_;
};

}
