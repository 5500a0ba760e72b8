#include "engine/base/geometry.hpp"

#include <cmath>

namespace qf {

Transform Transform::inverse() const {
    float area = x.x * y.y - x.y * y.x;
    if (area == 0) return {{0, 0}, {0, 0}, {0, 0}};
    Transform back{Vec2(y.y, -x.y) / area, Vec2(-y.x, x.x) / area, {0, 0}};
    back.origin = -back(origin);
    return back;
}

Transform Transform::turn(float radians) {
    Vec2 along = direction_at(radians);
    return {along, {-along.y, along.x}, {0, 0}};
}

}
