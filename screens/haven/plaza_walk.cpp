#include "screens/haven/plaza_walk.hpp"

#include "game/content/haven_places.hpp"

#include <algorithm>
#include <array>
#include <limits>

namespace qf {

namespace {

constexpr float speed = 108;       // pixels per second
constexpr float dead_zone = 0.4f;  // of the stick

// Whether the straight way leads into the ring. Like every Rect, the ring doesn't include its lower edge, so
// a hunter right below it can walk away.
bool crosses_ring(Vec2 from, Vec2 to) {
    const Vec2 low = haven::ring.pos, high = haven::ring.end(), way = to - from;
    float enters = 0, leaves = 1;
    for (int axis = 0; axis < 2; ++axis) {
        if (way[axis] == 0) {
            if (from[axis] < low[axis] || from[axis] >= high[axis]) return false;
            continue;
        }
        const float one = (low[axis] - from[axis]) / way[axis], other = (high[axis] - from[axis]) / way[axis];
        enters = std::max(enters, std::min(one, other));
        leaves = std::min(leaves, std::max(one, other));
    }
    return enters < leaves;
}

// Returns the shortest way around one or two corners of the ring, or nothing if there is none.
std::vector<Vec2> path_around(Vec2 from, Vec2 to) {
    const Rect around = haven::ring.grown(3);
    const std::array<Vec2, 4> corners{
        {around.pos, {around.end().x, around.pos.y}, around.end(), {around.pos.x, around.end().y}}};
    std::vector<Vec2> found;
    float shortest = std::numeric_limits<float>::max();
    for (const Vec2 first : corners)
        for (const Vec2 second : corners) {
            const float length =
                glm::distance(from, first) + glm::distance(first, second) + glm::distance(second, to);
            if (length >= shortest || crosses_ring(from, first) || crosses_ring(first, second) ||
                crosses_ring(second, to))
                continue;
            shortest = length;
            found = first == second ? std::vector{first, to} : std::vector{first, second, to};
        }
    return found;
}

}

PlazaWalk::PlazaWalk() : at(haven::spawn) {}

void PlazaWalk::walk_to(Vec2 point) {
    if (!haven::walk_bounds.contains(point) || haven::ring.contains(point)) return;
    path_ = crosses_ring(at, point) ? path_around(at, point) : std::vector{point};
}

Vec2 PlazaWalk::direction(Vec2 keys) const { return glm::length(stick) > dead_zone ? keys + stick : keys; }

void PlazaWalk::step(Vec2 keys, float seconds) {
    const Vec2 before = at, way = this->direction(keys);
    if (way != Vec2(0)) {
        stop();
        walk(way / std::max(glm::length(way), 1.0f) * speed * seconds);
    } else {
        follow_path(speed * seconds);
    }
    walks = at != before;
    const float aside = way == Vec2(0) ? at.x - before.x : way.x;
    if (walks && aside != 0) faces_left = aside < 0;
}

void PlazaWalk::follow_path(float reach) {
    if (path_.empty()) return;
    const Vec2 left = path_.front() - at;
    if (glm::length(left) > reach) {
        at += direction_of(left) * reach;
        return;
    }
    at = path_.front();
    path_.erase(path_.begin());
}

// First horizontally, then vertically, so that the hunter slides along obstacles.
void PlazaWalk::walk(Vec2 by) {
    for (const Vec2 part : {Vec2(by.x, 0), Vec2(0, by.y)}) {
        const Vec2 there = glm::clamp(at + part, haven::walk_bounds.pos, haven::walk_bounds.end());
        if (!haven::ring.contains(there)) at = there;
    }
}

}
