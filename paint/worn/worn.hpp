#pragma once

#include "paint/toolbox/toolbox.hpp"

// Ornaments that look the same on every class: the game attaches them to points named by the body's frames.
namespace qf::paint {

constexpr int density = 2;  // pixels for each logical pixel, in each direction

// How far a place is along the way between two points, from 0 at `from` to 1 at `to`, and its distance from
// that line, with a different sign on each side.
inline Vec2 along(Vec2 from, Vec2 to, Vec2 place) {
    const Vec2 way = to - from, at = place - from;
    const float length = glm::length(way);
    return {glm::dot(at, way) / (length * length), (way.x * at.y - way.y * at.x) / length};
}

std::vector<Order> wing_orders();   // "wings/rimecrest_wings/0", relative to the back's anchor
std::vector<Order> aura_orders();   // "aura/leaves/0", around the feet
std::vector<Order> flame_orders();  // "flame/0", from its root
std::vector<Order> form_orders();   // "form/rime": one half of what rises around a class form, from the feet
std::vector<Order> relic_orders();  // "relic/rook_circuit", around its middle

}
