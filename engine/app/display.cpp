#include "engine/app/display.hpp"

namespace qf {

Stretch Display::stretch() const {
    Stretch stretch{size(), canvas, whole_factor, at_canvas_size};
    if (expands) stretch.canvas = glm::max(canvas, Vec2(stretch.window) / stretch.factor());
    return stretch;
}

}
