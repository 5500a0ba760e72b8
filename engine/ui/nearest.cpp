/*
 * Picks the control to move to by giving each candidate a distance and keeping the smallest.
 * Rectangles are first turned into the direction of the move, so that one formula serves all four
 * ways.
 */
#include "engine/ui/nearest.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

// A rectangle relative to a direction: where it begins and ends along it, and its extent to the sides.
struct Ahead {
    float begin, end, left, right;
};

static Ahead ahead(Rect rect, Way way) {
    Vec2 from = rect.pos, to = rect.end();
    switch (way) {
        // Up and left are negated, so that larger values always lie further ahead.
        case Way::up: return {-to.y, -from.y, from.x, to.x};
        case Way::down: return {from.y, to.y, from.x, to.x};
        case Way::left: return {-to.x, -from.x, from.y, to.y};
        default: return {from.x, to.x, from.y, to.y};
    }
}

static std::optional<float> distance(const Ahead& from, const Ahead& to, bool level) {
    // Both ends and the middle must lie further ahead, which also rules out the starting rectangle
    // itself.
    bool really_ahead =
        to.begin + to.end > from.begin + from.end && to.end > from.end && to.begin > from.begin;
    if (!really_ahead) return std::nullopt;
    float along = std::max(to.begin - from.end, 0.0f);
    float beside = std::max({to.left - from.right, from.left - to.right, 0.0f});
    constexpr float still_level = 24;
    if (level && beside > std::max(still_level, along / 2)) return std::nullopt;
    float off_center = std::abs(to.left + to.right - from.left - from.right) / 2;
    constexpr float beside_weighs = 2, center_weighs = 0.05f, other_column = 12;
    // Going down from x 0 to 100, a control straight below at 40 pixels scores 40. One at 10
    // pixels, from x 105 to 205, scores 10 + 5 * 2 + 105 * 0.05 + 12 = 37.25 and wins narrowly.
    return along + beside * beside_weighs + off_center * center_weighs + (beside > 0 ? other_column : 0);
}

Control* nearest(Rect from, Way way, std::span<Control* const> others) {
    bool level = way == Way::left || way == Way::right;
    Control* best = nullptr;
    float best_distance = 0;
    for (Control* other : others) {
        auto found = distance(ahead(from, way), ahead(other->canvas_rect(), way), level);
        // With equal distances, the earlier control stays.
        if (!found || (best && *found >= best_distance)) continue;
        best = other, best_distance = *found;
    }
    return best;
}

Control* closest(Vec2 place, std::span<Control* const> others) {
    auto distance = [&](const Control* control) {
        return glm::length(control->canvas_rect().center() - place);
    };
    auto best = std::ranges::min_element(others, {}, distance);
    return best != others.end() ? *best : nullptr;
}

}
