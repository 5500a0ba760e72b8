#pragma once

#include "paint/toolbox/toolbox.hpp"

// Ornaments that every class wears alike: the game hangs them on the points of a body that its frames name.
namespace qf::paint {

constexpr int density = 2;  // pixels to one logical pixel

// How far a place lies on the way between two points, from 0 to 1, and how far beside it, with a sign for
// each side.
inline Vec2 along(Vec2 from, Vec2 to, Vec2 place) {
    const Vec2 way = to - from, at = place - from;
    const float length = glm::length(way);
    return {glm::dot(at, way) / (length * length), (way.x * at.y - way.y * at.x) / length};
}

std::vector<Order> wing_orders();   // "wings/rimecrest_wings/0", from the back's anchor
std::vector<Order> aura_orders();   // "aura/leaves/0", around the feet
std::vector<Order> flame_orders();  // "flame/0", from its root
std::vector<Order> form_orders();   // "form/rime": one half of what stands around a class form, from the feet
std::vector<Order> relic_orders();  // "relic/rook_circuit", around its middle

}
