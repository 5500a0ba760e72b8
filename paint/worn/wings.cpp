#include "paint/bodies/clays.hpp"
#include "paint/worn/worn.hpp"

#include <fmt/format.h>

// A pair of wings on the back of a hunter who faces right and a little towards the viewer.
namespace qf::paint {

namespace {

using namespace clays;

const Clay amber{.ramp = ramps::braid, .lift = 0.05f}, violet{.ramp = ramps::violet},
    dark_violet{.ramp = ramps::dark_violet}, old_rose{.ramp = ramps::snout}, night{.ramp = ramps::night},
    coals{.ramp = ramps::ash}, wool{.ramp = ramps::pelt, .lift = 0.08f},
    ice{.ramp = ramps::sky, .gloss = 0.3f, .lift = 0.14f},
    glass{.ramp = ramps::linen, .gloss = 0.4f, .lift = 0.06f}, storm{.ramp = ramps::steel},
    star{.ramp = ramps::spirit_core, .glow = 1.0f};

// How far out and up from the hinge, before the wing beats.
using Outline = std::vector<Vec2>;
const Outline hide_wing{{3, 8},  {9, 16},  {17, 21},   {26, 20}, {24, 13}, {27, 7},
                        {19, 6}, {18, -2}, {11, 0.5f}, {7, -6},  {3, -3}};
const Outline moth_wing{{3, 7},  {9, 15},     {18, 20}, {25, 18},  {26, 11}, {20, 4},
                        {14, 1}, {19, -3.5f}, {17, -9}, {11, -11}, {6, -7},  {3, -3}};
const Outline sail{{2, 10}, {6, 20}, {12, 24}, {24, 15}, {27, 4}, {19, 1}, {10, -2}, {3, -4}};
const Outline jagged{{3, 9},  {8, 15}, {13, 14}, {17, 23}, {20, 17}, {28, 20}, {23, 11},
                     {27, 5}, {18, 6}, {19, -3}, {12, 1},  {8, -7},  {3, -3}};

struct Wing {
    std::string_view name;
    const Outline* web;  // skin or cloth over ribs; null: single quills
    const Clay *skin, *rib, *spot;
};
const std::array<Wing, 13> wings{{{"gloamfen_wings", &hide_wing, &violet, &ivory, nullptr},
                                  {"cinder_wings", &hide_wing, &coals, &flame, nullptr},
                                  {"keep_wings", &hide_wing, &dark_crimson, &iron, &gold},
                                  {"thunderbreak_ridge_wings", nullptr, &storm, &bolt, nullptr},
                                  {"vesper_wings", nullptr, &amber, &linen, nullptr},
                                  {"rimecrest_wings", nullptr, &ice, &wool, nullptr},
                                  {"saltglass_basin_wings", &jagged, &glass, &ivory, nullptr},
                                  {"inherited_wings", nullptr, &old_rose, &wool, nullptr},
                                  {"everbloom_wings", &moth_wing, &old_rose, &gold, &linen},
                                  {"tuesday_wings", &moth_wing, &violet, &gold, &teal},
                                  {"lightless_wings", &moth_wing, &night, &dark_violet, &gloam},
                                  {"wings_of_the_slack_sail", &sail, &linen, &wood, nullptr},
                                  {"hollow_star_expanse_wings", &jagged, &night, &violet, &star}}};

constexpr int beats = 6, frames = beats + 1;  // the last one is swept back, for haste

// One wing in one moment: from its own plane into space.
struct Hinge {
    Vec3 out, back;
    float lift, bend;

    Vec3 at(Vec2 point) const {
        const float angle = lift + bend * point.x / 28;
        const Vec2 turned(point.x * std::cos(angle) - point.y * std::sin(angle),
                          point.x * std::sin(angle) + point.y * std::cos(angle));
        const float belly = 2.4f * std::sin(point.x * 0.55f + point.y * 0.3f);  // skin sags between its ribs
        return out * turned.x + up * turned.y + back * (1.5f + point.x * 0.15f + belly);
    }
};

void web(ClayModel& m, const Hinge& h, const Wing& wing) {
    const Outline& edge = *wing.web;
    const Vec2 hinge(0, 0), heart(10, 6);
    m.part();
    for (std::size_t i = 0; i < edge.size(); ++i)
        m.plate(h.at(heart), h.at(edge[i]), h.at(i + 1 < edge.size() ? edge[i + 1] : hinge), 0.45f,
                *wing.skin, 0.3f);
    m.plate(h.at(heart), h.at(hinge), h.at(edge[0]), 0.45f, *wing.skin, 0.3f);
    m.part();
    m.limb(h.at(hinge), h.at(edge[1]), 1.2f, 0.9f, *wing.rib, 0.3f);
    for (std::size_t i = 2; i < edge.size(); ++i) {
        const bool is_tip = glm::length(edge[i]) > glm::length(edge[i - 1]) &&
                            (i + 1 == edge.size() || glm::length(edge[i]) > glm::length(edge[i + 1]));
        if (is_tip) m.limb(h.at(edge[1] * 0.9f), h.at(edge[i]), 0.85f, 0.3f, *wing.rib, 0.3f);
    }
    if (!wing.spot) return;
    for (Vec2 place : {Vec2(18, 14), Vec2(13, 9), Vec2(12, -4)}) {
        m.part();
        m.ball(h.at(place) - h.back * 0.4f, place.x > 15 ? 1.7f : 1.1f, *wing.spot);
    }
}

void quills(ClayModel& m, const Hinge& h, const Wing& wing) {
    constexpr int quills_in_a_row = 11;
    const Vec2 wrist(9, 13);
    for (int row = 0; row < 2; ++row)  // long ones, and short ones over their roots
        for (int i = 0; i < quills_in_a_row; ++i) {
            const float along = static_cast<float>(i) / (quills_in_a_row - 1);
            const Vec2 root = qf::lerp(Vec2(2, 2), wrist, std::min(1.0f, 0.15f + along));
            const float length = (row == 0 ? 1.0f : 0.52f) * qf::lerp(9.0f, 19.0f, along);
            const Vec2 tip = root + direction_at(qf::lerp(-1.35f, 0.62f, along)) * length;
            m.part();
            m.limb(h.at(root), h.at(tip), row == 0 ? 2.3f : 2.0f, row == 0 ? 0.9f : 1.1f,
                   row == 0 ? *wing.skin : *wing.rib);
        }
    m.part();
    m.limb(h.at({0, 0}), h.at(wrist), 1.4f, 1.6f, *wing.rib, 0.5f);
}

ClayModel pair_of(const Wing& wing, int frame) {
    const Vec3 forward(std::cos(0.8f), std::sin(0.8f), 0), aside(-forward.y, forward.x, 0);
    const bool swept = frame == beats;
    const float beat = static_cast<float>(frame) * tau / beats;
    ClayModel m;
    for (float side : {-1.0f, 1.0f}) {
        // The far one is turned to the viewer, or only its edge would show.
        const float away = swept ? 0.95f : side > 0 ? 0.35f : -0.25f;
        Hinge hinge{unit(aside * (side * (swept ? 0.35f : 0.95f)) - forward * away), -forward,
                    0.12f + 0.16f * std::sin(beat), 0.26f * std::sin(beat - 1.1f)};
        if (swept) hinge.lift = -0.35f, hinge.bend = -0.3f;
        wing.web ? web(m, hinge, wing) : quills(m, hinge, wing);
    }
    return m;
}

}

std::vector<Order> wing_orders() {
    std::vector<Order> orders;
    for (const Wing& wing : wings)
        for (int frame = 0; frame < frames; ++frame) {
            auto model = std::make_shared<const ClayModel>(pair_of(wing, frame));
            orders.push_back({fmt::format("wings/{}/{}", wing.name, frame),
                              [model] { return paint(*model, {}).finish("", ClayView().density); },
                              description(*model, {}), "paint/toolbox/clay_paint.cpp"});
        }
    return orders;
}

}
