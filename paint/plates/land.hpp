#pragma once

#include "paint/toolbox/image.hpp"
#include "paint/toolbox/space.hpp"

#include <functional>
#include <vector>

// Paints a wide land in few flat colours: far things first, each paler than the next.
namespace qf::paint {

using Column = std::function<float(float x)>;  // the upper edge of something at `x`, from the top

class Land {
public:
    static constexpr int width = 352, height = 126;
    static constexpr float middle = width / 2.0f;

    explicit Land(float horizon) : horizon_(horizon), image_(width, height) {}

    struct Stop {
        float y;
        Color color;
    };
    void paint_sky(const std::vector<Stop>& stops);
    // Long clouds, lit along the edge that faces the light below them.
    void add_clouds(int seed, Color dark, Color lit, float thick);
    // Everything below the line; its edge catches the light.
    void add_ridge(const Column& top, Color color, Color edge);
    // Level ground. `color` returns the colour of a place on it, across and away, and may mirror the sky.
    void paint_ground(const std::function<Color(Vec2 place, int x, int y)>& color);
    void add_glow(Vec2 at, float reach, Color color);
    void add_line(Vec2 from, Vec2 to, Color color);

    Color mirrored(int x, int y) const;  // what is above the horizon there
    float horizon() const { return horizon_; }
    Image& image() { return image_; }

private:
    float horizon_;
    Image image_;
};

// Rounds a share to steps with dithered borders.
float stepped(float share, int steps, int x, int y);

}
