#pragma once

#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"

#include <gtest/gtest.h>

#include <functional>
#include <ostream>

namespace qf {

inline void PrintTo(const Color& color, std::ostream* out) {
    *out << "(" << color.r << ", " << color.g << ", " << color.b << ", " << color.a << ")";
}

// Whether two colours are equal within the precision of a screen.
inline bool alike(Color a, Color b) {
    auto close = [](float x, float y) { return std::abs(x - y) <= 2.01f / 255; };
    return close(a.r, b.r) && close(a.g, b.g) && close(a.b, b.b);
}

constexpr Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, white{1, 1, 1}, black{0, 0, 0};

// Draws frames of 64 x 36 pixels on a canvas of the same size.
class FrameTest : public testing::Test {
protected:
    Pixels frame(const std::function<void(Canvas&)>& draw, Stretch stretch = {{64, 36}, {64, 36}}) {
        draw(renderer.begin(stretch));
        renderer.end();
        return renderer.read();
    }

    Offscreen offscreen;
    Renderer renderer;
};

}
