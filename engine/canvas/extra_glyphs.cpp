/*
 * Keeps a table of hand-drawn symbols made of closed outlines and finds one by its letter. The
 * helpers give their outlines one winding, clockwise with y upwards, so that overlapping parts
 * merge when filled; reversing an outline makes it a hole. The table is built on the first lookup
 * and lives until the program ends.
 */
#include "engine/canvas/extra_glyphs.hpp"

#include <algorithm>

namespace qf {

namespace {

using Shape = std::vector<Vec2>;
using Shapes = std::vector<Shape>;

// A straight stroke. All outlines have the same winding, so that strokes may cross.
Shape bar(Vec2 from, Vec2 to, float width = 8) {
    Vec2 along = direction_of(to - from), side = Vec2(-along.y, along.x) * (width / 2);
    return {from + side, to + side, to - side, from - side};
}

// A regular polygon or star, with the same winding as a bar.
Shape regular(Vec2 center, int corners, float radius, float inner_radius, float turn = 0.25f) {
    Shape shape;
    // Even steps lie at the outer radius and odd ones at the inner, as the tips and notches of a
    // star. Five corners make ten points, 36 degrees apart. With equal radii, as for ●, 16 corners
    // make a plain polygon of 32.
    for (int i = 0; i < corners * 2; ++i) {
        float share = turn - static_cast<float>(i) / static_cast<float>(corners * 2);
        shape.push_back(center + direction_at(share * tau) * (i % 2 ? inner_radius : radius));
    }
    return shape;
}

Shape diamond(Vec2 center, float radius) {
    return {center + Vec2(0, radius), center + Vec2(radius, 0), center - Vec2(0, radius),
            center - Vec2(radius, 0)};
}

Shape reversed(Shape shape) {
    std::reverse(shape.begin(), shape.end());
    return shape;
}

Shapes turned(Shapes shapes, Vec2 center, float radians) {
    // Read from right to left: the center goes to the origin, the shapes turn there, and the
    // center goes back. A rotation keeps the winding.
    Transform turn = Transform::move(center) * Transform::turn(radians) * Transform::move(-center);
    for (Shape& shape : shapes)
        for (Vec2& corner : shape) corner = turn(corner);
    return shapes;
}

// The shaft ends 4 short of the tip. Its half width is also 4 and the head's edges slope at 45
// degrees, so its end corners lie just on those edges and the tip stays sharp. It must still reach
// past the notch, 11 behind the tip, to join the head.
Shapes arrow(Vec2 from, Vec2 to, float head = 18) {
    Vec2 along = direction_of(to - from), side(-along.y, along.x);
    return {bar(from, to - along * 4.0f),
            {to - (along - side) * head, to, to - (along + side) * head,
             to - (along + side) * head - along * 1.0f + side * 11.0f, to - along * 11.0f,
             to - (along - side) * head - along * 1.0f - side * 11.0f}};
}

Shapes together(Shapes one, const Shapes& other) {
    one.insert(one.end(), other.begin(), other.end());
    return one;
}

constexpr Vec2 middle{38, 35};

const std::vector<ExtraGlyph>& extra_glyphs() {
    // Windings add up. In ◈ they give 1 between the radii 37 and 27, 0 from there to 16, and 1
    // again inside: a ring with a filled core.
    static const std::vector<ExtraGlyph> all{
        {U'→', 80, arrow({6, 35}, {74, 35})},
        {U'←', 80, arrow({74, 35}, {6, 35})},
        {U'↑', 52, arrow({26, 0}, {26, 70})},
        {U'↓', 52, arrow({26, 70}, {26, 0})},
        {U'↔', 90, together(arrow({40, 35}, {84, 35}), arrow({50, 35}, {6, 35}))},
        {U'⇄', 84, together(arrow({8, 50}, {76, 50}, 14), arrow({76, 20}, {8, 20}, 14))},
        {U'✓', 70, {bar({8, 34}, {29, 9}, 11), bar({26, 9}, {62, 64}, 11)}},
        {U'✗', 66, {bar({10, 10}, {56, 60}, 11), bar({56, 10}, {10, 60}, 11)}},
        {U'★', 80, {regular({40, 35}, 5, 38, 15.5f)}},
        {U'✦', 76, {regular(middle, 4, 38, 12)}},
        {U'◆', 76, {diamond(middle, 34)}},
        {U'◇', 76, {diamond(middle, 34), reversed(diamond(middle, 23))}},
        {U'◈', 76, {diamond(middle, 37), reversed(diamond(middle, 27)), diamond(middle, 16)}},
        {U'⟡', 76, {regular(middle, 4, 38, 17), reversed(regular(middle, 4, 22, 9))}},
        {U'▸', 50, {{{8, 60}, {44, 35}, {8, 10}}}},
        {U'◂', 50, {{{42, 60}, {42, 10}, {6, 35}}}},
        {U'▾', 62, {{{5, 52}, {57, 52}, {31, 16}}}},
        {U'▴', 62, {{{5, 16}, {31, 52}, {57, 16}}}},
        {U'●', 70, {regular({35, 35}, 16, 28, 28)}},
        {U'■', 70, {{{8, 62}, {62, 62}, {62, 8}, {8, 8}}}},
        {U'≤', 58, {bar({50, 62}, {8, 42}), bar({8, 44}, {50, 24}), bar({8, 8}, {50, 8})}},
        {U'≥', 58, {bar({8, 62}, {50, 42}), bar({50, 44}, {8, 24}), bar({8, 8}, {50, 8})}},
        {U'≈',
         62,
         {bar({6, 42}, {20, 50}), bar({19, 50}, {42, 42}), bar({41, 42}, {56, 50}), bar({6, 20}, {20, 28}),
          bar({19, 28}, {42, 20}), bar({41, 20}, {56, 28})}},
        // Two crossed swords, a flask, a warning.
        {U'⚔', 84,
         together(turned({bar({42, 6}, {42, 76}, 9), bar({30, 16}, {54, 16}, 7)}, {42, 38}, pi / 4),
                  turned({bar({42, 6}, {42, 76}, 9), bar({30, 16}, {54, 16}, 7)}, {42, 38}, -pi / 4))},
        {U'⚗',
         74,
         {bar({26, 72}, {48, 72}, 8),
          bar({31, 70}, {31, 44}, 7),
          bar({43, 70}, {43, 44}, 7),
          {{31, 46}, {43, 46}, {66, 4}, {60, 0}, {14, 0}, {8, 4}}}},
        {U'⚠',
         84,
         {{{42, 74}, {80, 2}, {4, 2}},
          reversed({{42, 60}, {68, 9}, {16, 9}}),
          bar({42, 46}, {42, 26}, 8),
          bar({42, 20}, {42, 13}, 8)}},
    };
    return all;
}

}

// The pointer stays valid because the table never changes. Null means that there is no outline for
// the letter.
const ExtraGlyph* extra_glyph(char32_t letter) {
    for (const ExtraGlyph& glyph : extra_glyphs())
        if (glyph.letter == letter) return &glyph;
    return nullptr;
}

}
