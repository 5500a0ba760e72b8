#include "game/frames/projectile_body.hpp"

#include <limits>

namespace qf::projectile_body {

namespace {

constexpr float never = std::numeric_limits<float>::infinity();
constexpr std::size_t box_bytes = 4;  // left, top, right, bottom
constexpr std::size_t run_bytes = 3;  // then row, left, right for each run

using Strips = std::vector<std::uint8_t>;

// The first run at or below a row, or the end if there is none.
std::size_t first_run(const Strips& strips, float row) {
    std::size_t low = 0, high = (strips.size() - box_bytes) / run_bytes;
    while (low < high) {
        std::size_t middle = (low + high) / 2;
        if (static_cast<float>(strips[box_bytes + run_bytes * middle]) < row)
            low = middle + 1;
        else
            high = middle;
    }
    return box_bytes + run_bytes * low;
}

float box_entry(Vec2 from, Vec2 step, Vec2 low, Vec2 high) {
    float first = 0, last = 1;
    for (int axis = 0; axis < 2; ++axis) {
        if (std::abs(step[axis]) < 1e-5f) {
            if (from[axis] < low[axis] || from[axis] > high[axis]) return never;
            continue;
        }
        float near = (low[axis] - from[axis]) / step[axis], far = (high[axis] - from[axis]) / step[axis];
        first = std::max(first, std::min(near, far));
        last = std::min(last, std::max(near, far));
        if (first > last) return never;
    }
    return first;
}

// A circle that meets a box is treated as a point that meets a larger box with round corners.
float round_entry(Vec2 from, Vec2 step, Vec2 low, Vec2 high, float radius) {
    float entry = box_entry(from, step, low - radius, high + radius);
    if (entry == never) return never;
    Vec2 head = from + step * entry, corner = glm::clamp(head, low, high), out = head - corner;
    if (glm::dot(out, out) <= radius * radius + 1e-5f) return entry;
    return circle_entry(from - corner, step, radius);
}

// The picture's upper left corner in the body's space.
Vec2 corner_of(const FrameSet& set, const BodyPlace& place) { return place.offset - set.size() * 0.5f; }

const Strips* strips_of(const AnimState& anim) {
    const BodyPicture* body = anim.body();
    return body && body->strips.size() >= box_bytes ? &body->strips : nullptr;
}

}

float circle_entry(Vec2 offset, Vec2 step, float extent) {
    float outside = glm::dot(offset, offset) - extent * extent;
    if (outside <= 0) return 0;
    float a = glm::dot(step, step), b = glm::dot(offset, step), discriminant = b * b - a * outside;
    if (a <= 0 || b >= 0 || discriminant < 0) return never;
    float entry = outside / (std::sqrt(discriminant) - b);  // stays exact for small entries
    return entry > 1 ? never : entry;
}

Hit sweep_pose(const AnimState& anim, const BodyPlace& place, const Transform& pose, const Sweep& sweep) {
    const Strips* strips = strips_of(anim);
    if (!strips) return {Hit::Kind::no_silhouette};

    // Everything is rotated and moved so that the body is at rest, with its picture's corner at zero, facing
    // right.
    const Vec2 scale(glm::length(pose.x), glm::length(pose.y)), span = anim.set()->size() * scale;
    const Vec2 right = scale.x > 0 ? pose.x / scale.x : Vec2(1, 0);
    const Transform turn{right, {-right.y, right.x}}, back{{right.x, -right.y}, {right.y, right.x}};
    const Vec2 offset = corner_of(*anim.set(), place) * scale;
    Vec2 step = back(sweep.to - sweep.from - sweep.motion * (sweep.end - sweep.start));
    Vec2 from = back(sweep.from - (pose.origin - sweep.motion * (1 - sweep.start))) - offset;
    if (place.flip) {
        from.x = span.x - from.x;
        step.x = -step.x;
    }

    auto value = [&](std::size_t byte) { return static_cast<float>((*strips)[byte]); };
    Vec2 low = Vec2(value(0), value(1)) * scale, high = glm::min(Vec2(value(2), value(3)) * scale, span);
    if (box_entry(from, step, low - sweep.radius, high + sweep.radius) == never) return {};

    float best = never;
    Vec2 face{0, 0};
    float top = (std::min(from.y, from.y + step.y) - sweep.radius) / scale.y;
    float bottom = (std::max(from.y, from.y + step.y) + sweep.radius) / scale.y;
    float left = (std::min(from.x, from.x + step.x) - sweep.radius) / scale.x;
    float most_right = (std::max(from.x, from.x + step.x) + sweep.radius) / scale.x;
    for (std::size_t run = first_run(*strips, std::ceil(top) - 1); run < strips->size(); run += run_bytes) {
        if (value(run) > bottom) break;
        if (value(run + 1) > most_right || value(run + 2) < left) continue;
        Vec2 run_low = Vec2(value(run + 1), value(run)) * scale;
        Vec2 run_high = glm::min(Vec2(value(run + 2), value(run) + 1) * scale, span);
        float entry = round_entry(from, step, run_low, run_high, sweep.radius);
        if (entry >= best) continue;
        best = entry;
        face = glm::clamp(from + step * entry, run_low, run_high);
    }
    if (best == never) return {};
    if (place.flip) face.x = span.x - face.x;
    float moment = sweep.start + (sweep.end - sweep.start) * best;
    return {Hit::Kind::touch, best, pose.origin + turn(face + offset) - sweep.motion * (1 - moment)};
}

Rect bounds(const AnimState& anim, const BodyPlace& place) {
    const Strips* strips = strips_of(anim);
    if (!strips) return {};
    const Vec2 size = anim.set()->size();
    Vec2 low((*strips)[0], (*strips)[1]), high = glm::min(Vec2((*strips)[2], (*strips)[3]), size);
    if (place.flip) std::tie(low.x, high.x) = std::pair(size.x - high.x, size.x - low.x);
    return {corner_of(*anim.set(), place) + low, high - low};
}

Vec2 center(const AnimState& anim, const BodyPlace& place, const Transform& pose) {
    return pose(bounds(anim, place).center());
}

}
