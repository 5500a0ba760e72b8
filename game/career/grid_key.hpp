#pragma once

#include "engine/base/geometry.hpp"

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace qf {

// A chunk, or a cell of one, in the format of saves: "3,-7".
struct GridKey {
    std::int32_t x = 0, y = 0;

    constexpr GridKey() = default;
    constexpr GridKey(std::int32_t x, std::int32_t y) : x(x), y(y) {}
    constexpr GridKey(Vec2i at) : x(at.x), y(at.y) {}
    constexpr operator Vec2i() const { return {x, y}; }
    constexpr auto operator<=>(const GridKey&) const = default;

    std::string text() const;
    static std::optional<GridKey> from_text(std::string_view text);
};

}
