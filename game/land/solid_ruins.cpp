/*
 * Tells which ground old ruins and large rocks block. parts_of picks a fixed list of rectangles by
 * kind or form, and placed moves them to the foot and scales them. Scatter adds the results to the
 * chunk's foundations. The lists must follow the painted pictures, or hunters would be stopped by
 * nothing.
 */
#include "game/land/solid_ruins.hpp"

#include <span>

namespace qf {

namespace {

// Relative to the foot, as painted in paint/scenery (stones.cpp, fen_ruins.cpp).
constexpr Rect arch[]{{{-23, -9}, {12, 9}}, {{11, -9}, {12, 9}}};
// Positions are from the foot, with y growing downwards, so negative values lie behind it.
constexpr Rect colonnade[]{{{-28, -8}, {12, 9}}, {{-10, -8}, {12, 9}}, {{8, -8}, {12, 9}}};
constexpr Rect corner[]{{{-27, -26}, {12, 26}}, {{-15, -7}, {44, 7}}};
constexpr Rect standing_stones[]{{{-27, -12}, {14, 8}}, {{-10, -16}, {14, 8}}, {{8, -11}, {14, 8}}};
constexpr Rect boulder[]{{{-13, -13}, {26, 12}}};

// The piers end at -20 and begin at 20, which leaves a passage of 40 pixels.
constexpr Rect gate[]{{{-42, -13}, {22, 14}}, {{20, -13}, {22, 14}}};
constexpr Rect hall_end[]{{{-58, -10}, {114, 10}}};
constexpr Rect vault[]{{{-60, -34}, {118, 6}},
                       {{-58, -28}, {10, 28}},
                       {{-22, -28}, {10, 28}},
                       {{14, -28}, {10, 28}},
                       {{48, -28}, {10, 28}}};
constexpr Rect floor_plan[]{{{-62, -44}, {124, 7}}, {{-62, -3}, {49, 7}}, {{13, -3}, {24, 7}},
                            {{-62, -37}, {7, 34}},  {{55, -37}, {7, 34}}, {{-22, -27}, {14, 10}}};
constexpr Rect spring[]{{{-36, -28}, {72, 16}}, {{-26, -42}, {52, 38}}};

std::span<const Rect> parts_of(const Prop& prop) {
    // Other rocks, like the trees and reeds below, give an empty list, and that means they block
    // nothing.
    if (prop.kind == PropKind::rock && !prop.loose) return boulder;
    if (prop.kind != PropKind::ruin) return {};
    switch (prop.variant) {
        case 2: return colonnade;
        case 3: return corner;
        case 4: return standing_stones;
        // Variants without a list of their own have the arch's piers.
        default: return arch;
    }
}

std::span<const Rect> parts_of(FenRuin::Form form) {
    switch (form) {
        case FenRuin::Form::gate: return gate;
        case FenRuin::Form::broken: return hall_end;
        case FenRuin::Form::vault: return vault;
        case FenRuin::Form::foundations: return floor_plan;
        default: return spring;
    }
}

std::vector<Rect> placed(std::span<const Rect> parts, Vec2 foot, Vec2 scale) {
    std::vector<Rect> solid;
    for (const Rect& part : parts) {
        // Mirroring swaps left and right ends, so the smaller one becomes the position and the
        // size is made positive. With scale -1, the gate's left pier from -42 to -20 becomes 20 to
        // 42.
        const Vec2 one = part.pos * scale, other = part.end() * scale;  // a negative scale mirrors it
        solid.push_back({foot + glm::min(one, other), glm::abs(other - one)});
    }
    return solid;
}

}

std::vector<Rect> solid_parts(const Prop& prop) { return placed(parts_of(prop), prop.foot, {1, 1}); }
std::vector<Rect> solid_parts(const FenRuin& ruin) {
    return placed(parts_of(ruin.form), ruin.foot, ruin.scale);
}

}
