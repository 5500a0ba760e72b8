#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/app/display.hpp"
#include "engine/audio/audio.hpp"
#include "engine/jobs/jobs.hpp"
#include "screens/quillfane/quillfane.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/game/session/folder.hpp"

namespace qf {

// The whole game, without a window and without sound.
struct RunningGame {
    Input input;
    Audio audio{Audio::Output::none};
    Jobs jobs{0};
    Display display;
    Quillfane game;

    explicit RunningGame(std::string_view first = "title", WebPage& page = web_page())
        : game({input, audio, jobs, display, page}) {
        game.loop().open({std::string(first), {}});
    }

    template <class Shown>
    Shown* shows() {
        return dynamic_cast<Shown*>(&game.loop().screen());
    }
    ui::Interface& controls() { return shows<ControlScreen>()->controls; }
    void click(std::string_view control) { ui::Player{controls()}.click(control); }
};

}
