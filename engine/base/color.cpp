#include "engine/base/color.hpp"

#include <charconv>

namespace qf {

Color Color::from_hex(std::string_view text, Color otherwise) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return otherwise;
    std::uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return otherwise;
    if (text.size() == 6) return Color(value);
    return Color(value >> 8, (value & 255) / 255.0f);
}

}
