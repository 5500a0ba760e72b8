#include "paint/worn/worn.hpp"

#include <fmt/format.h>

// What drifts around a hunter. It is painted pale: the game gives it the colour of the ornament.
namespace qf::paint {

namespace {

constexpr Ramp pale{0x50486c, 0x7c7898, 0xacaac4, 0xd6d6e8, 0xffffff, 0xffffff};
constexpr int frames = 8, density = 2;
constexpr float reach = 17, height = 36;  // logical pixels around and above the feet

enum class Way { rises, circles, grows };
struct Motif {
    std::string_view name;
    Way way;
    int count;
    std::vector<std::string_view> shape;  // digits are steps of the ramp
};

const std::vector<Motif>& motifs() {
    static const std::vector<Motif> all{
        {"flame", Way::rises, 9, {"..1..", "..2..", ".232.", ".343.", "23542", "24542", ".343."}},
        {"crystal", Way::grows, 7, {"..4..", ".35..", ".352.", "2354.", "23542", "23542", "13531", ".131."}},
        {"lightning",
         Way::circles,
         4,
         {"...45", "..45.", ".45..", "45553", "..54.", ".54..", "54...", "4...."}},
        {"veil", Way::rises, 7, {"..12221..", ".1233321.", "12344321.", ".1223221.", "...11...."}},
        {"eclipse", Way::circles, 5, {"..34..", ".45...", "45....", "45....", ".45..3", "..4443"}},
        {"ember", Way::rises, 13, {".3.", "354", ".42"}},
        {"leaves", Way::circles, 6, {"...34", ".3454", "34543", "4543.", "13..."}},
        {"lantern",
         Way::circles,
         3,
         {"..33..", ".2332.", "345543", "355553", "355553", "345543", ".2332.", "..22.."}},
        {"bells", Way::circles, 4, {"..3..", ".343.", ".354.", "34543", "35554", "..4.."}},
        {"reeds",
         Way::grows,
         9,
         {"..3", ".34", ".34", ".43", "24.", "24.", ".3.", ".3.", ".2.", ".2.", ".1."}},
        {"drops", Way::rises, 8, {".3.", ".4.", "354", "354", ".3."}},
    };
    return all;
}

// Twice as large, with its corners rounded.
std::vector<std::string> enlarged(const std::vector<std::string_view>& shape) {
    const auto at = [&](int x, int y) {
        const bool inside =
            y >= 0 && y < static_cast<int>(shape.size()) && x >= 0 && x < static_cast<int>(shape[0].size());
        return inside ? shape[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)] : '.';
    };
    std::vector<std::string> rows(2 * shape.size(), std::string(2 * shape[0].size(), '.'));
    for (int y = 0; y < static_cast<int>(rows.size()); ++y)
        for (int x = 0; x < static_cast<int>(rows[0].size()); ++x) {
            const int left = x / 2, top = y / 2;
            const char beside = at(left + (x % 2 ? 1 : -1), top), above = at(left, top + (y % 2 ? 1 : -1));
            const char other_side = at(left - (x % 2 ? 1 : -1), top),
                       below = at(left, top - (y % 2 ? 1 : -1));
            const bool is_corner = beside == above && beside != other_side && above != below;
            rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)] =
                is_corner ? beside : at(left, top);
        }
    return rows;
}

// `whole`: how much of it has come out of the ground, or has not faded yet.
void put(Painting& p, const std::vector<std::string>& rows, Vec2 at, float whole) {
    const int shown = static_cast<int>(std::ceil(whole * static_cast<float>(rows.size())));
    const Vec2i corner = Vec2i(glm::round(at * static_cast<float>(density)));
    const int middle = static_cast<int>(rows[0].size()) / 2;
    for (int y = 0; y < shown; ++y)
        for (int x = 0; x < 2 * middle; ++x) {
            const char level = rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)];
            if (level != '.')
                p.shine(corner.x + x - middle, corner.y - shown + y, pale, static_cast<float>(level - '0'));
        }
}

// After the last frame every one has taken the place of the next, so that the circle has no seam.
Picture moment_of(const Motif& motif, int frame) {
    const Vec2i half(static_cast<int>(reach + 10) * density, static_cast<int>(height + 8) * density);
    Painting p(half.x * 2, half.y + 12 * density, half);
    const float time = static_cast<float>(frame) / frames;
    const std::vector<std::string> shape = enlarged(motif.shape);
    for (int i = 0; i < motif.count; ++i) {
        const float order = static_cast<float>(i) / static_cast<float>(motif.count);
        const float side = i % 2 == 0 ? 1.0f : -1.0f, spread = glm::fract(0.618f * static_cast<float>(i)),
                    age = glm::fract(time + spread);
        if (motif.way == Way::circles) {
            const Vec2 way = direction_at(tau * (order + time / static_cast<float>(motif.count)));
            put(p, shape, Vec2(way.x * reach, -13 + way.y * 8 - 3 * std::sin(2 * tau * order)), 1);
        } else if (motif.way == Way::rises) {
            const float x = side * (8 + 9 * glm::fract(order * 2.3f)) + 1.5f * std::sin(tau * (age + order));
            put(p, shape, {x, 2 - height * age * (0.7f + 0.3f * order)}, std::min(1.0f, 2.6f * (1 - age)));
        } else {
            const Vec2 root = direction_at(tau * order + 0.4f) * Vec2(reach, 5);
            put(p, shape, root + Vec2(0, 2), std::min(1.0f, 2 * std::sin(pi * age)));
        }
    }
    p.outline(Painting::Line::outside);
    return p.finish("", density);
}

// A flame that licks upwards from its root.
Picture flame_at(int frame) {
    constexpr int tall = 17;
    Painting p(15, 24, {7, 20});
    const float time = tau * static_cast<float>(frame) / frames;
    for (int y = 0; y < tall; ++y) {
        const float up = static_cast<float>(y) / tall;
        const float sway = 2.2f * up * std::sin(time - up * 4),
                    wide = 4.6f * std::sqrt(up + 0.08f) * (1 - up);
        const float flicker = wide * (1 + 0.25f * std::sin(2 * time + up * 9));
        for (int x = -7; x <= 7; ++x) {
            const float inside = flicker + 0.4f - std::abs(static_cast<float>(x) - sway);
            if (inside > 0)
                p.shine(x, 2 - y, ramps::flame, std::min(5.0f, 1 + inside * 1.3f + 1.5f * (1 - up)));
        }
    }
    return p.finish("", density);
}

}

std::vector<Order> aura_orders() {
    std::vector<Order> orders;
    for (const Motif& motif : motifs())
        for (int frame = 0; frame < frames; ++frame)
            orders.push_back({fmt::format("aura/{}/{}", motif.name, frame),
                              [&motif, frame] { return moment_of(motif, frame); }, "", ""});
    return orders;
}

std::vector<Order> flame_orders() {
    std::vector<Order> orders;
    for (int frame = 0; frame < frames; ++frame)
        orders.push_back({fmt::format("flame/{}", frame), [frame] { return flame_at(frame); }, "", ""});
    return orders;
}

}
