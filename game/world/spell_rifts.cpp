#include "game/world/spell_rifts.hpp"

#include <algorithm>

namespace qf {

bool SpellRiftState::is_valid() const {
    return std::ssize(rows) <= world_marks::rift_capacity &&
           std::ranges::all_of(rows, world_marks::is_valid_rift);
}

bool SpellRiftState::take(const SpellRiftState& received) {
    if (received.revision <= revision || !received.is_valid()) return false;
    *this = received;
    return true;
}

namespace spell_rift {

Rect bounds(const SpellRift& rift) {
    const auto& [x, y, length, axis] = rift;
    const Vec2 middle(x, y), size = axis == 0 ? Vec2(length, width) : Vec2(width, length);
    return {middle - size / 2.0f, size};
}

bool crosses(const Rect& rift, Vec2 from, Vec2 to) {
    if (rift.contains(from)) return false;
    if (rift.contains(to)) return true;
    // The part of the way that is between both pairs of edges.
    float begins = 0, ends = 1;
    const Vec2 way = to - from;
    for (int axis : {0, 1}) {
        const float near = rift.pos[axis] - from[axis], far = rift.end()[axis] - from[axis];
        if (way[axis] == 0) {
            if (near > 0 || far < 0) return false;
            continue;
        }
        begins = std::max(begins, std::min(near / way[axis], far / way[axis]));
        ends = std::min(ends, std::max(near / way[axis], far / way[axis]));
    }
    return begins <= ends;
}

}

}
