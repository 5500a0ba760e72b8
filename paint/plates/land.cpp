#include "paint/plates/land.hpp"

#include "paint/toolbox/noise.hpp"

#include <array>
#include <cmath>

namespace qf::paint {

float stepped(float share, int steps, int x, int y) {
    constexpr std::array<int, 16> order{0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
    constexpr float frayed = 0.55f;
    const auto many = static_cast<float>(steps);
    const int place = order[static_cast<std::size_t>(y % 4 * 4 + x % 4)];
    const float pushed = share * many + frayed * ((static_cast<float>(place) + 0.5f) / 16 - 0.5f);
    return std::clamp(std::floor(pushed + 0.5f) / many, 0.0f, 1.0f);
}

void Land::paint_sky(const std::vector<Stop>& stops) {
    constexpr int steps = 22;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float bend = 2.5f * noise(static_cast<float>(x) / 90, 0.5f, 71);
            const float at =
                horizon_ * stepped(saturate((static_cast<float>(y) + bend) / horizon_), steps, x, y);
            std::size_t next = 1;
            while (next + 1 < stops.size() && stops[next].y < at) ++next;
            const Stop &above = stops[next - 1], &below = stops[next];
            image_.set(x, y, above.color.mixed(below.color, between(above.y, below.y, at)));
        }
}

void Land::add_clouds(int seed, Color dark, Color lit, float thick) {
    auto cloudy = [&](int x, int y) {
        const float away = 1.4f - static_cast<float>(y) / horizon_;  // the nearer, the larger
        const Vec2 at(static_cast<float>(x) / (46 * away), static_cast<float>(y) / (8 * away));
        return noise(at.x, at.y, seed) + 0.4f * noise(at.x * 3, at.y * 2.4f, seed + 1) > 1 - thick;
    };
    for (int y = 0; y < static_cast<int>(horizon_) - 3; ++y)
        for (int x = 0; x < width; ++x) {
            if (!cloudy(x, y) || !(cloudy(x, y - 2) || cloudy(x, y + 2))) continue;  // too thin
            const bool edge = !cloudy(x, y + 1), near_edge = !cloudy(x, y + 3);
            image_.over(x, y, edge ? lit : near_edge ? dark.mixed(lit, 0.45f) : dark);
        }
}

void Land::add_ridge(const Column& top, Color color, Color edge) {
    for (int x = 0; x < width; ++x) {
        const int first = static_cast<int>(std::round(top(static_cast<float>(x))));
        for (int y = std::max(first, 0); y < height; ++y) image_.set(x, y, y < first + 1 ? edge : color);
    }
}

void Land::paint_ground(const std::function<Color(Vec2, int, int)>& color) {
    constexpr float eye = 0.07f;  // how near the horizon itself is
    for (int y = static_cast<int>(horizon_); y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float near =
                eye + (static_cast<float>(y) - horizon_) / (static_cast<float>(height) - horizon_);
            const Vec2 place((static_cast<float>(x) - middle) / near, 100 / near);
            image_.set(x, y, color(place, x, y));
        }
}

void Land::add_glow(Vec2 at, float reach, Color color) {
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float near = 1 - glm::length(Vec2(x, y) + 0.5f - at) / reach;
            if (near <= 0) continue;
            const float strength = color.a * stepped(near * near, 7, x, y);
            const Color there = image_.get(x, y);
            image_.set(
                x, y,
                {std::min(there.r + strength * color.r, 1.0f), std::min(there.g + strength * color.g, 1.0f),
                 std::min(there.b + strength * color.b, 1.0f), 1});
        }
}

void Land::add_line(Vec2 from, Vec2 to, Color color) {
    const int steps = static_cast<int>(std::ceil(std::max(std::abs(to.x - from.x), std::abs(to.y - from.y))));
    for (int i = 0; i <= steps; ++i) {
        const Vec2 at =
            glm::round(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(std::max(steps, 1))));
        image_.over(static_cast<int>(at.x), static_cast<int>(at.y), color);
    }
}

Color Land::mirrored(int x, int y) const {
    return image_.get(x, std::max(static_cast<int>(2 * horizon_) - y - 1, 0));
}

}
