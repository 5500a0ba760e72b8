#pragma once

#include "paint/toolbox/clay.hpp"

#include <initializer_list>
#include <span>

// Bones and curves that all bodies use.
namespace qf::paint {

// The direction that a body faces: forward, and to its right, which is the side that the viewer sees.
struct Stance {
    Vec3 forward, aside;
    explicit Stance(float yaw)
        : forward(std::cos(yaw), std::sin(yaw), 0), aside(-std::sin(yaw), std::cos(yaw), 0) {}
    Vec3 at(float ahead, float high, float out) const { return forward * ahead + up * high + aside * out; }
};

// The middle joint of two bones of equal length, bent towards `pole`.
Vec3 knee(Vec3 from, Vec3 to, float bone, Vec3 pole);

// A smooth curve through evenly spaced values, read at 0 to 1.
float curve(float at, std::initializer_list<float> values);

// A smooth path through points, read at 0 to 1.
Vec3 along(std::span<const Vec3> points, float at);

// A body without bones: a tube along `way`. `girth` returns its thickness at each place from 0 to 1.
template <class Way, class Girth>
void tube(ClayModel& model, int pieces, const Way& way, const Girth& girth, const Clay& clay, float melt) {
    for (int i = 0; i < pieces; ++i) {
        float from = static_cast<float>(i) / static_cast<float>(pieces),
              to = static_cast<float>(i + 1) / static_cast<float>(pieces);
        model.limb(way(from), way(to), girth(from), girth(to), clay, melt);
    }
}

// A round shape like a bell, flat at both ends. `girth` returns its radius at each place from 0 to 1.
template <class Girth>
void lathe(ClayModel& model, Vec3 from, Vec3 to, const Girth& girth, const Clay& clay) {
    constexpr int discs = 9;
    const float thick = glm::length(to - from) / discs;
    for (int i = 0; i < discs; ++i) {
        const float t = static_cast<float>(i) / (discs - 1);
        model.egg(lerp(from, to, t), {girth(t), girth(t), thick}, unit(from - to), right, clay, 1.6f);
    }
}

// Where a walking foot is: ahead and up. It is on the ground for 60 % of a step and swings through the air
// for the rest.
struct Footfall {
    float ahead = 0, high = 0;
};
Footfall footfall(float phase, float stride, float lift);

}
