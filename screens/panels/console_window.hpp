#pragma once

#include "engine/app/display.hpp"

#include <vector>

namespace qf {

// Developers' consoles are dense: they get a larger canvas than the game, and a window in which it can be
// read. Afterwards both are as before, but a window that the player has changed meanwhile.
class ConsoleWindow {
public:
    explicit ConsoleWindow(Display& display);
    ~ConsoleWindow();
    ConsoleWindow(const ConsoleWindow&) = delete;

    struct Fit {
        Vec2i canvas, window;
    };
    static Fit fit(Vec2i usable);              // pixels of the screen, without its bars and docks
    static std::vector<Vec2i> every_canvas();  // on which a console must fit

private:
    void place(Vec2i size);
    Display& display_;
    const Vec2 canvas_before_;
    const Vec2i size_before_;
    Vec2i placed_{0, 0};
};

}
