#include "paint/worn/wing_plates.hpp"
#include "paint/worn/worn.hpp"

#include <fmt/format.h>

// A pair of wings on the back of a hunter who faces right and a little towards the viewer.
namespace qf::paint {

namespace {

struct Wings {
    std::string_view name;
    WingPlate plate;
};

const std::vector<Wings>& roster() {
    using namespace ramps;
    constexpr bool glows = true;
    static const std::vector<Wings> all{
        {"gloamfen_wings", hide_wing({violet}, {ivory}, {gloam, glows})},
        {"cinder_wings", hide_wing({ash}, {iron}, {flame, glows})},
        {"keep_wings", hide_wing({crimson}, {steel}, {gold})},
        {"thunderbreak_ridge_wings", bladed_wing(Blade::feather, {steel}, {bolt, glows}, {trousers})},
        {"vesper_wings", bladed_wing(Blade::feather, {braid}, {ember}, {linen})},
        {"rimecrest_wings", bladed_wing(Blade::feather, {sky}, {frost, glows}, {steel})},
        {"inherited_wings", bladed_wing(Blade::feather, {rose}, {dark_crimson}, {snout})},
        {"saltglass_basin_wings", bladed_wing(Blade::shard, {linen}, {trim}, {braid})},
        {"hollow_star_expanse_wings", bladed_wing(Blade::shard, {night}, {gloam, glows}, {dark_violet})},
        {"everbloom_wings", moth_wing({snout}, {crimson}, {gold})},
        {"tuesday_wings", moth_wing({violet}, {night}, {braid})},
        {"lightless_wings", moth_wing({night}, {shade}, {spirit, glows})},
        {"wings_of_the_slack_sail", sail_wing({linen}, {wood}, {teal})}};
    return all;
}

constexpr int beats = 6, poses = beats + 1;  // the last one is swept back, for fast movement

// How a wing's own plane is placed in the picture.
struct Spread {
    Vec2 out, up;
    float lift, bend;  // radians: of the whole wing, and additionally of its tip
    int shade;

    Vec2 in_plane(Vec2 seen) const {  // undoes the plane's slant first, then its bend
        const float area = out.x * up.y - out.y * up.x;
        const Vec2 turned((seen.x * up.y - seen.y * up.x) / area, (out.x * seen.y - out.y * seen.x) / area);
        Vec2 place = turned;
        for (int i = 0; i < 4; ++i) {
            const float angle = -lift - bend * saturate(place.x / 28);
            place = {turned.x * std::cos(angle) - turned.y * std::sin(angle),
                     turned.x * std::sin(angle) + turned.y * std::cos(angle)};
        }
        return place;
    }
};

std::array<Spread, 2> pose_of(int frame) {  // the far wing first
    if (frame == beats)
        return {{{{-0.70f, -0.12f}, {0.18f, -0.82f}, -0.15f, -0.3f, 1},
                 {{-0.95f, 0.42f}, {0.1f, -0.85f}, -0.3f, -0.3f, 0}}};
    const float beat = static_cast<float>(frame) * tau / beats;
    const float lift = 0.06f + 0.17f * std::sin(beat), bend = 0.24f * std::sin(beat - 1.1f);
    return {{{{0.78f, -0.06f}, {0.10f, -0.94f}, lift + 0.08f, bend, 1},
             {{-0.94f, 0.04f}, {0.04f, -0.96f}, lift, bend, 0}}};
}

Picture pair_of(const WingPlate& plate, int frame) {
    const Vec2i half(40 * density, 40 * density);
    Painting p(half.x * 2, half.y + 20 * density, half);
    for (const Spread& wing : pose_of(frame)) {
        const Vec2 light = glm::normalize(wing.in_plane({-0.6f, -0.8f}));
        for (int y = p.from().y; y < p.to().y; ++y)
            for (int x = p.from().x; x < p.to().x; ++x) {
                const Vec2 seen = (Vec2(x, y) + 0.5f) / static_cast<float>(density);
                const WingDab found = plate(wing.in_plane(seen), light);
                if (!found.ramp) continue;
                const float level = found.level - static_cast<float>(wing.shade) * 0.7f;
                found.glows ? p.shine(x, y, found.ramp, level) : p.put(x, y, found.ramp, level);
            }
    }
    p.tidy(Painting::Tidy::within_materials);
    p.outline(Painting::Line::outside);
    return p.finish("", density);
}

}

std::vector<Order> wing_orders() {
    std::vector<Order> orders;
    for (const Wings& wings : roster())
        for (int frame = 0; frame < poses; ++frame)
            orders.push_back({fmt::format("wings/{}/{}", wings.name, frame),
                              [&wings, frame] { return pair_of(wings.plate, frame); }, "", ""});
    return orders;
}

}
