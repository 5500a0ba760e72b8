/*
 * Converts colours from and to hexadecimal text, with alpha as an optional fourth pair of digits.
 */
#include "engine/base/color.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace qf {

Color Color::from_hex(std::string_view text, Color otherwise) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return otherwise;
    std::uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    // Parsing stops at the first character that isn't a digit, so "12345g" is refused here.
    if (error != std::errc() || end != text.data() + text.size()) return otherwise;
    if (text.size() == 6) return Color(value);
    return Color(value >> 8, (value & 255) / 255.0f);
}

std::string Color::hex() const {
    std::string text;
    for (float channel : {r, g, b, a}) {
        int value = static_cast<int>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
        for (int digit : {value >> 4, value & 15}) text += "0123456789abcdef"[digit];
    }
    // Opaque colours drop their alpha: "ff0000ff" becomes "ff0000", which from_hex() also reads.
    return text.ends_with("ff") ? text.substr(0, 6) : text;
}

}
