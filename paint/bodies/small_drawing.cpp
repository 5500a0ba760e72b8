#include "paint/bodies/small_drawing.hpp"

namespace qf::paint {

void SmallDrawing::dots(std::initializer_list<Vec2i> places, Color color) {
    for (Vec2i place : places) dot(place.x, place.y, color);
}

void SmallDrawing::rect(int x, int y, int width, int height, Color color) {
    for (int i = 0; i < height; ++i) row(x, x + width - 1, y + i, color);
}

void SmallDrawing::row(int from, int to, int y, Color color) {
    for (int x = from; x <= to; ++x) dot(x, y, color);
}

void SmallDrawing::ellipse(Vec2 center, Vec2 radius, Color color) {
    for (int y = 0; y < image_.height(); ++y)
        for (int x = 0; x < image_.width(); ++x) {
            Vec2 out = (Vec2(x, y) - center) / radius;
            if (glm::dot(out, out) <= 1) dot(x, y, color);
        }
}

void SmallDrawing::shade_edges(float amount) {
    const Image was = image_;
    for (int y = 0; y < was.height(); ++y)
        for (int x = 0; x < was.width(); ++x) {
            if (!was.solid(x, y) || (was.solid(x, y + 1) && was.solid(x - 1, y))) continue;
            Color color = was.get(x, y);
            dot(x, y, {color.r * (1 - amount), color.g * (1 - amount), color.b * (1 - amount), color.a});
        }
}

void SmallDrawing::outline(Color color) {
    const Image was = image_;
    for (int y = 0; y < was.height(); ++y)
        for (int x = 0; x < was.width(); ++x)
            if (!was.solid(x, y) &&
                (was.solid(x - 1, y) || was.solid(x + 1, y) || was.solid(x, y - 1) || was.solid(x, y + 1)))
                dot(x, y, color);
}

}
