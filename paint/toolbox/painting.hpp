#pragma once

#include "paint/toolbox/image.hpp"
#include "paint/toolbox/ramp.hpp"
#include "paint/toolbox/space.hpp"

#include <string>
#include <vector>

namespace qf::paint {

constexpr Vec3 outwards{0, 0, 1};  // the normal of what is painted flat: right, down, out of the picture

// One pixel while it can still be changed: it knows its material, so that it can be made lighter or darker.
struct Dab {
    Ramp ramp;  // none: a free colour
    int level = 0;
    Color color{0, 0, 0, 0};
    Vec3 normal = outwards;
    float depth = 0;     // nearer to the viewer is higher
    bool glows = false;  // shines by itself at night
    int layer = 0;       // 0: the thing itself, above: what it wears
    bool clear() const { return color.a <= 0; }
};

// A finished picture: its colours, the way its surface faces,
// and what shines by itself (the alpha of the normals).
struct Picture {
    std::string name;
    Image colors, normals;
    Vec2i foot{0, 0};  // the point that stands on the ground, from the upper left corner
    float scale = 1;   // pixels to one logical pixel: scenery and frames 1, bodies and icons 2

    Picture trimmed() const;  // without the clear border
};

// A picture in the making. Places count from its foot, x to the right and y down.
class Painting {
public:
    Painting(int width, int height, Vec2i foot = {0, 0});

    int width() const { return width_; }
    int height() const { return height_; }
    Vec2i foot() const { return foot_; }
    Vec2i from() const { return -foot_; }                        // the upper left corner
    Vec2i to() const { return Vec2i(width_, height_) - foot_; }  // beyond the lower right one

    void put(int x, int y, const Ramp& ramp, float level, Vec3 normal = outwards);
    void put(int x, int y, Color color, Vec3 normal = outwards);
    void put(int x, int y, const Dab& dab);
    void shine(int x, int y, const Ramp& ramp, float level);
    void shine(int x, int y, Color color);
    void shift(int x, int y, int steps);  // along its ramp; free colours stay
    void erase(int x, int y) { put(x, y, Dab{}); }
    const Dab& at(int x, int y) const;  // a clear one outside
    bool solid(int x, int y) const { return at(x, y).color.a > 0.5f; }

    // --- finishing ---
    // Stray pixels are the mark of a careless painter: one that agrees with no neighbour joins most of them.
    // Within materials small things like teeth and buckles stay.
    enum class Tidy { everything, within_materials };
    void tidy(Tidy reach = Tidy::everything, int passes = 1);
    void fill_holes();  // gaps that are shut in on three sides: pinholes in a crown look like dirt
    // Every outline is firm on the side away from the light and soft towards it. Outside it adds a pixel all
    // around (bodies, icons); inside it darkens the rim (scenery, which must keep its size).
    enum class Line { outside, inside };
    void outline(Line where);
    void keep_layer(int layer);  // what is worn is a picture of its own, to be laid over the body

    Picture finish(std::string name, float scale) const;

private:
    Dab* find(int x, int y);
    void outline_outside();
    void outline_inside();

    int width_, height_;
    Vec2i foot_;
    std::vector<Dab> dabs_;
};

}
