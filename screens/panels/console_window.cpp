/*
 * Chooses a canvas and window for the usable part of the screen, applies them on construction and
 * undoes them on destruction. The size it gave the window is remembered, and a different size at
 * the end means that the window is left alone.
 */
#include "screens/panels/console_window.hpp"

#include <algorithm>
#include <array>

namespace qf {

static constexpr Vec2i smallest_canvas{640, 360};
// Must stay sorted from large to small, since fit() takes the first that fits.
static constexpr std::array<Vec2i, 6> windows{
    {{1600, 900}, {1440, 810}, {1280, 720}, {1152, 648}, {1024, 576}, {960, 540}}};

// In a large window, pixels are doubled.
static Vec2i canvas_of(Vec2i window) {
    // A height of 900 halves to 450, so the canvas is 800 by 450. A height of 810 would give 405,
    // so it stays whole.
    constexpr int lowest_halved = 420;
    return window.y / 2 >= lowest_halved ? window / 2 : window;
}

ConsoleWindow::Fit ConsoleWindow::fit(Vec2i usable) {
    constexpr Vec2i kept_free{24, 96};
    const Vec2i room = usable - kept_free;
    for (Vec2i window : windows)
        if (window.x <= room.x && window.y <= room.y) return {canvas_of(window), window};
    // Reached when no listed window fits. A usable area of 600 by 400 leaves room for 576 by 304,
    // which gives a canvas of 640 by 360 in a window of 600 by 360.
    const Vec2i canvas = glm::max(room, smallest_canvas);
    return {canvas, glm::min(canvas, usable)};
}

std::vector<Vec2i> ConsoleWindow::every_canvas() {
    std::vector<Vec2i> all{smallest_canvas};
    for (Vec2i window : windows)
        if (std::ranges::find(all, canvas_of(window)) == all.end()) all.push_back(canvas_of(window));
    std::ranges::sort(all, {}, [](Vec2i canvas) { return canvas.y; });
    return all;
}

ConsoleWindow::ConsoleWindow(Display& display)
    : display_(display), canvas_before_(display.canvas), size_before_(display.size()) {
    if (!display.has_window()) return;
    const Fit fitted = fit(Vec2i(display.usable_area().size));
    display.canvas = fitted.canvas;
    if (display.mode() == Display::Mode::window) place(placed_ = fitted.window);
}

ConsoleWindow::~ConsoleWindow() {
    display_.canvas = canvas_before_;
    if (display_.mode() == Display::Mode::window && display_.size() == placed_) place(size_before_);
}

void ConsoleWindow::place(Vec2i size) {
    const Rect usable = display_.usable_area();
    display_.place({glm::floor(usable.pos + (usable.size - Vec2(size)) / 2.0f), Vec2(size)});
}

}
