#pragma once

#include "paint/toolbox/painting.hpp"
#include "paint/toolbox/shapes.hpp"

// Icons are small reliefs: flat shapes stacked like paper, each with a ramp and
// a bevelled edge, in a space of 28 x 28. One description gives a crisp picture
// at any size: paint it for each size at which it is shown, and never scale it.
namespace qf::paint {

constexpr float relief_size = 28;
constexpr Vec2 relief_center{14, 14};

struct ReliefLayer {
    Shape shape;
    Ramp ramp;           // six colours
    float bevel = 3;     // width of the rounded edge; below 1 for facets
    float lift = 0;      // steps of the ramp, added everywhere
    float gloss = 0;     // a hard highlight
    bool glows = false;  // lit from within: brighter in its middle, without shadow and outline
    std::function<float(Vec2)> tone = {};  // more steps, by place: facets, engraving
    float turn = 0;                        // degrees about the centre, for things drawn upright

    Vec2 unturned(Vec2 place) const;
    float at(Vec2 place) const { return shape(unturned(place)); }
};

// Light in the air around a thing: the one soft thing in a picture. For spells and flasks only.
struct Halo {
    Vec2 center;
    float radius;
    Color color;
};

struct Relief {
    std::vector<ReliefLayer> layers;  // from the lowest
    std::vector<Halo> halos;
    float turn = 0;  // given to layers that are added from now on

    ReliefLayer& add(Shape shape, const Ramp& ramp, float bevel = 3, float lift = 0, float gloss = 0);
    ReliefLayer& shine(Shape shape, const Ramp& ramp, float bevel = 3, float lift = 0);
    void halo(Vec2 center, float radius, Color color);
};

Painting paint(const Relief& relief, int pixels, bool outlined = true);

}
