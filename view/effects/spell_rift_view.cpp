#include "view/effects/spell_rift_view.hpp"

#include "view/kit/depths.hpp"

namespace qf {

namespace {

constexpr Color crack(0x382a2b), bank(0x65493e), gap(0x251c23), far_edge(0xb99176), near_edge(0x97705b);
constexpr Color lit_facet(0x8e6454), dark_facet(0x473239), seam(0x362932), far_stone(0xa07b66),
    near_stone(0x6b5049);

// Its outlines along the length, which lies along x: the lips of the bank, and the walls that fall away from
// them.
struct Facets {
    std::vector<Vec2> far_lip, near_lip, far_wall, near_wall;
    Vec2 first, last;

    explicit Facets(float length) : first(-length / 2 - 6, -1), last(length / 2 + 7, 1) {
        constexpr float half_width = spell_rift::width / 2;
        const int count = static_cast<int>(std::ceil(length / 7));
        for (int i = 0; i <= count; ++i) {
            const bool tip = i == 0 || i == count;
            const float x = std::round(length * (static_cast<float>(i) / static_cast<float>(count) - 0.5f));
            auto add = [&](std::vector<Vec2>& line, float edge, int at_tip, int elsewhere) {
                line.emplace_back(x, edge + static_cast<float>(tip ? at_tip : elsewhere));
            };
            add(far_lip, -half_width, 2, -(11 * i % 5));
            add(near_lip, half_width, -3, (7 * i + 2) % 4);
            add(far_wall, -half_width, 4, 2 + 7 * i % 5);
            add(near_wall, half_width, -4, -(2 + 13 * i % 4));
        }
    }
    std::vector<Vec2> outline(const std::vector<Vec2>& far, const std::vector<Vec2>& near) const {
        std::vector<Vec2> points{first};
        points.insert(points.end(), far.begin(), far.end());
        points.push_back(last);
        points.insert(points.end(), near.rbegin(), near.rend());
        return points;
    }
};

}

void draw_spell_rift(Canvas& canvas, const SpellRift& rift) {
    const auto& [x, y, length, axis] = rift;
    const Facets facets(static_cast<float>(length));
    auto scope = canvas.push();
    canvas.depth(depth::rifts);
    canvas.transform(Transform::move({x, y}) * Transform::turn(axis == 0 ? 0 : pi / 2));

    canvas.line(facets.first + Vec2(-4, 3), facets.far_lip.front() + Vec2(3, 2), crack);
    canvas.line(facets.last + Vec2(3, -3), facets.near_lip.back() - Vec2(2, 1), crack);
    canvas.polygon(facets.outline(facets.far_lip, facets.near_lip), bank);
    canvas.polygon(facets.outline(facets.far_wall, facets.near_wall), gap);
    canvas.polyline(facets.far_lip, far_edge);
    canvas.polyline(facets.near_lip, near_edge);
    for (std::size_t i = 1; i + 1 < facets.far_lip.size(); ++i) {
        const Vec2 lip = facets.far_lip[i], wall = facets.far_wall[i], aside(2, 1);
        canvas.polygon(std::array{lip, lip + aside, wall + aside, wall}, i % 2 ? dark_facet : lit_facet);
        canvas.line(facets.near_lip[i], facets.near_wall[i], seam);
        if (i % 3 != 1) continue;
        canvas.rect({lip + Vec2(2, -2), {2, 1}}, far_stone);
        canvas.rect({facets.near_lip[i] + Vec2(-1, 1), {2, 1}}, near_stone);
    }
}

}
