#pragma once

#include "paint/bodies/body.hpp"

namespace qf::paint {

// For actors drawn pixel by pixel: plain fills that replace what is below them, and two passes that finish a
// figure.
class SmallDrawing {
public:
    SmallDrawing(int width, int height) : image_(width, height) {}

    void dot(int x, int y, Color color) { image_.set(x, y, color); }
    void dots(std::initializer_list<Vec2i> places, Color color);
    void rect(int x, int y, int width, int height, Color color);
    void row(int from, int to, int y, Color color);  // both ends included
    void ellipse(Vec2 center, Vec2 radius, Color color);

    void shade_edges(float amount);  // darkens pixels with nothing below them or to their left
    void outline(Color color);

    Image image_;
};

Picture small_hunter(const Moment& moment);
Picture small_stalker(const Moment& moment);
Picture small_wisp(const Moment& moment);
Picture small_matriarch(const Moment& moment);
Picture small_drake(const Moment& moment);

}
