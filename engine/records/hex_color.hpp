/*
 * Lets a record keep a colour as one text field, converting to hex on the way out and back again
 * on the way in.
 */
#pragma once

#include "engine/base/color.hpp"

#include <string>
#include <string_view>
#include <type_traits>

namespace qf {

// A colour that records store as "rrggbb" or "rrggbbaa".
struct HexColor : Color {
    HexColor() = default;
    HexColor(Color color) : Color(color) {}

    static void fields_at(std::string_view key, auto& field, auto& color) {
        // Starts as the current colour, so a reader that finds no such key leaves a text that
        // still stands for it.
        std::string text = color.hex();
        field(key, text);
        // Writers pass a const colour, which can't be assigned.
        if constexpr (!std::is_const_v<std::remove_reference_t<decltype(color)>>)
            color = Color::from_hex(text, color);
    }
};

}
