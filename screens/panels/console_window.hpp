#pragma once

#include "engine/app/display.hpp"

#include <vector>

namespace qf {

// Gives dense developer consoles a larger canvas than the game, and a window in which it is readable. Its
// destructor restores the canvas, and also the window unless the user has resized it.
class ConsoleWindow {
public:
    explicit ConsoleWindow(Display& display);
    ~ConsoleWindow();
    ConsoleWindow(const ConsoleWindow&) = delete;

    struct Fit {
        Vec2i canvas, window;
    };
    static Fit fit(Vec2i usable);              // the screen's pixels, without bars and docks
    static std::vector<Vec2i> every_canvas();  // all canvases that a console must fit on

private:
    void place(Vec2i size);
    Display& display_;
    const Vec2 canvas_before_;
    const Vec2i size_before_;
    Vec2i placed_{0, 0};
};

}
