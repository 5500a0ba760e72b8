/*
 * Works out which part of the canvas is shown and touchable, and filters web addresses before
 * `browse` gets them.
 */
#include "engine/app/display.hpp"

#include "engine/base/utf8.hpp"

#include <algorithm>

namespace qf {

// A phone held upright keeps its bars, since the game isn't played that way.
Stretch Display::stretch() const {
    Stretch stretch{size(), canvas, integer_scale, at_canvas_size};
    // With a 640x360 canvas, a 1600x720 window and a factor of 2, the canvas becomes 800x360.
    // `max` keeps it from shrinking.
    if (expands && stretch.window.x > stretch.window.y)
        stretch.canvas = glm::max(canvas, Vec2(stretch.window) / stretch.factor());
    return stretch;
}

Rect Display::safe_area() const {
    const Stretch shown = stretch();
    const Vec2 from = shown.to_canvas({covered.left, covered.top}),
               to = shown.to_canvas(Vec2(shown.window) - Vec2(covered.right, covered.bottom));
    // Clipped because window corners can map to points outside the canvas.
    return Rect{from, to - from}.clipped_to({{0, 0}, shown.canvas});
}

static bool is_of_the_web(const std::string& address) {
    const std::string start = utf8::lower(address);
    return (start.starts_with("http://") || start.starts_with("https://")) &&
           std::ranges::none_of(address, [](unsigned char c) { return c <= ' ' || c == 127; });
}

bool Display::open_address(const std::string& address) { return is_of_the_web(address) && browse(address); }

}
