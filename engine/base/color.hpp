#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace qf {

// A colour with straight alpha. Values above 1 brighten what is tinted with them.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color() = default;
    constexpr Color(float red, float green, float blue, float alpha = 1)
        : r(red), g(green), b(blue), a(alpha) {}
    constexpr explicit Color(std::uint32_t rgb, float alpha = 1)
        : r(((rgb >> 16) & 255) / 255.0f),
          g(((rgb >> 8) & 255) / 255.0f),
          b((rgb & 255) / 255.0f),
          a(alpha) {}

    constexpr Color with_alpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color mixed(const Color& o, float share) const {
        return {r + (o.r - r) * share, g + (o.g - g) * share, b + (o.b - b) * share, a + (o.a - a) * share};
    }
    constexpr bool operator==(const Color&) const = default;

    // "rrggbb" or "rrggbbaa", with or without "#"; anything else gives `otherwise`.
    static Color from_hex(std::string_view text, Color otherwise);
    std::string hex() const;  // "rrggbb", or "rrggbbaa" if not opaque
};

}
