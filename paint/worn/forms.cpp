#include "paint/toolbox/shapes.hpp"
#include "paint/worn/worn.hpp"

#include <fmt/format.h>

// What rises behind a hunter in a class form: one half of it, painted in pale tones for the game to tint.
namespace qf::paint {

namespace {

constexpr Ramp form_pale{0x3a2c58, 0x5c5080, 0x9088ac, 0xc4c2d8, 0xf0f0fa, 0xffffff};

struct Form {
    std::string_view name;
    std::vector<Vec2> outline;  // relative to the feet, y pointing down
    bool facets;                // true: hard panels between its ribs; false: cloth that billows
};

const std::vector<Form>& forms() {
    static const std::vector<Form> all{
        {"colossus",
         {{5, -12}, {8, -22}, {18, -27}, {29, -31}, {26, -16}, {24, -12}, {12, -7}, {8, -5}},
         true},
        {"pyre",
         {{6, -6},
          {7, -19},
          {12, -25},
          {15, -40},
          {19, -31},
          {26, -44},
          {25, -27},
          {31, -29},
          {24, -13},
          {13, -4}},
         false},
        {"rime", {{7, -12}, {9, -23}, {16, -28}, {22, -42}, {28, -22}, {25, -13}, {17, -5}, {11, -8}}, true},
        {"eclipse",
         {{2, -34}, {7, -33}, {15, -40}, {18, -37}, {14, -29}, {19, -27}, {11, -20}, {5, -26}},
         true},
        {"double",
         {{6, -25}, {14, -21}, {23, -20}, {33, -24}, {28, -17}, {21, -14}, {32, -12}, {21, -8}, {10, -10}},
         false}};
    return all;
}

Picture paint_form(const Form& form) {
    constexpr Vec2i size(36 * density, 48 * density);
    Painting p(size.x, size.y + 2, {0, size.y});
    const Shape inside = polygon(form.outline);
    const Vec2 heel = form.outline[form.outline.size() - (form.facets ? 2 : 1)];  // where its ribs meet
    float longest = 0;
    for (Vec2 corner : form.outline) longest = std::max(longest, glm::length(corner - heel));
    for (int y = p.from().y; y < p.to().y; ++y)
        for (int x = p.from().x; x < p.to().x; ++x) {
            const Vec2 place = (Vec2(x, y) + 0.5f) / static_cast<float>(density);
            const float depth = -inside(place);
            if (depth < 0) continue;
            float to_rib = 9;
            int panel = 0;
            for (std::size_t i = 1; i + 2 < form.outline.size(); ++i) {
                const Vec2 at = along(heel, form.outline[i], place);
                if (at.x > 0 && at.x < 1) to_rib = std::min(to_rib, std::abs(at.y));
                panel += at.y > 0;
            }
            float level = 0.9f + 2.7f * glm::length(place - heel) / longest;
            level += form.facets ? (panel % 2 ? 0.6f : -0.6f) : 0.4f * std::min(to_rib, 3.0f);
            if (depth < 0.7f) level += 1.3f;
            if (to_rib < 0.4f) level += form.facets ? 1.0f : -0.7f;
            p.shine(x, y, form_pale, level);
        }
    p.outline(Painting::Line::outside);
    return p.finish("", density);
}

}

std::vector<Order> form_orders() {
    std::vector<Order> orders;
    for (const Form& form : forms())
        orders.push_back({fmt::format("form/{}", form.name), [&form] { return paint_form(form); }, "", ""});
    return orders;
}

}
