#pragma once

#include "paint/toolbox/image.hpp"
#include "paint/toolbox/ramp.hpp"
#include "paint/toolbox/space.hpp"

#include <string>
#include <vector>

namespace qf::paint {

constexpr Vec3 outwards{0, 0, 1};  // the normal of flat surfaces: right, down, out of the picture

// A pixel of an unfinished picture. It stores its material, so that it can still be made lighter or darker.
struct Dab {
    Ramp ramp;  // empty if the colour is from no ramp
    int level = 0;
    Color color{0, 0, 0, 0};
    Vec3 normal = outwards;
    float depth = 0;     // higher is nearer to the viewer
    bool glows = false;  // emits light at night
    int layer = 0;       // 0: the thing itself; above 0: what it wears
    bool clear() const { return color.a <= 0; }
};

// A finished picture: its colours and its normals, whose alpha marks pixels that emit light.
struct Picture {
    std::string name;
    Image colors, normals;
    Vec2i foot{0, 0};  // the point that stands on the ground, from the upper left corner
    float scale = 1;   // pixels per logical pixel: scenery and frames 1, bodies and icons 2

    Picture trimmed() const;  // without the transparent border
};

// An unfinished picture. Coordinates start at its foot, with x to the right and y down.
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
    void shift(int x, int y, int steps);  // along its ramp; colours from no ramp stay
    void erase(int x, int y) { put(x, y, Dab{}); }
    const Dab& at(int x, int y) const;  // transparent outside
    bool solid(int x, int y) const { return at(x, y).color.a > 0.5f; }

    // --- finishing ---
    // Removes stray pixels: a pixel that differs from all neighbours gets the colour of most of them.
    // `within_materials` keeps small details of another material, like teeth and buckles.
    enum class Tidy { everything, within_materials };
    void tidy(Tidy reach = Tidy::everything, int passes = 1);
    void fill_holes();  // gaps enclosed on three sides, which look like dirt in a crown
    // Outlines are dark on the side away from the light and soft towards it. `outside` adds a pixel all
    // around (bodies, icons); `inside` darkens the rim (scenery, which must keep its size).
    enum class Line { outside, inside };
    void outline(Line where);
    void keep_layer(int layer);  // erases all others: worn things are separate pictures, drawn over the body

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
