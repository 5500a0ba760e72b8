#pragma once

#include "paint/toolbox/painting.hpp"
#include "paint/toolbox/shapes.hpp"

// Icons are small reliefs: stacked flat shapes, each with a ramp and a bevelled edge, in a space of 28 x 28.
// A relief can be painted sharply in any size: paint it in each size in which it is shown, and never scale
// the picture.
namespace qf::paint {

constexpr float relief_size = 28;
constexpr Vec2 relief_center{14, 14};

struct ReliefLayer {
    Shape shape;
    Ramp ramp;                             // six colours
    float bevel = 3;                       // width of the rounded edge; below 1 for facets
    float lift = 0;                        // steps of the ramp that are added everywhere
    float gloss = 0;                       // a hard highlight
    bool glows = false;                    // emits light: brighter in the middle, without shadow and outline
    std::function<float(Vec2)> tone = {};  // additional steps that depend on the place: facets, engraving
    float turn = 0;                        // degrees around the centre, for shapes that are defined upright

    Vec2 unturned(Vec2 place) const;
    float at(Vec2 place) const { return shape(unturned(place)); }
};

// Light in the air around a thing, and the only soft part of a picture. Use it only for spells and flasks.
struct Halo {
    Vec2 center;
    float radius;
    Color color;
};

struct Relief {
    std::vector<ReliefLayer> layers;  // from the lowest to the highest
    std::vector<Halo> halos;
    float turn = 0;  // applies to layers that are added from now on

    ReliefLayer& add(Shape shape, const Ramp& ramp, float bevel = 3, float lift = 0, float gloss = 0);
    ReliefLayer& shine(Shape shape, const Ramp& ramp, float bevel = 3, float lift = 0);
    void halo(Vec2 center, float radius, Color color);
};

Painting paint(const Relief& relief, int pixels, bool outlined = true);

}
