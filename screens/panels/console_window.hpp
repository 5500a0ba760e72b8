#pragma once

#include "engine/app/display.hpp"

#include <vector>

namespace qf {

// Developers' consoles are dense: they get a larger canvas than the game, and a window in which it can be
// read. Whoever opens one keeps it for as long as the console is open.
class ConsoleWindow {
public:
    explicit ConsoleWindow(Display& display);
    ~ConsoleWindow() { display_.canvas = canvas_before_; }
    ConsoleWindow(const ConsoleWindow&) = delete;

    struct Fit {
        Vec2i canvas, window;
    };
    static Fit fit(Vec2i usable);              // pixels of the screen, without its bars and docks
    static std::vector<Vec2i> every_canvas();  // on which a console must fit

private:
    Display& display_;
    Vec2 canvas_before_;
};

}
