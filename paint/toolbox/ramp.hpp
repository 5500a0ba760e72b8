#pragma once

#include "engine/base/color.hpp"

#include <array>
#include <cmath>
#include <initializer_list>

namespace qf::paint {

// The colours of one material, from the deepest crease to the highlight. The hue shifts as well: shadows tend
// to violet and teal, highlights to yellow. Never mix a colour with black or white; use another step of the
// ramp.
class Ramp {
public:
    constexpr Ramp() = default;
    constexpr Ramp(std::initializer_list<std::uint32_t> colors) {
        for (std::uint32_t color : colors)
            if (count_ < static_cast<int>(colors_.size()))
                colors_[static_cast<std::size_t>(count_++)] = color;
    }

    constexpr int top() const { return count_ - 1; }
    constexpr explicit operator bool() const { return count_ > 0; }
    constexpr Color operator[](int level) const {
        return Color(colors_[static_cast<std::size_t>(level < 0 ? 0 : level > top() ? top() : level)]);
    }
    constexpr Color deepest() const { return (*this)[0]; }
    constexpr bool operator==(const Ramp&) const = default;

private:
    std::array<std::uint32_t, 8> colors_{};
    int count_ = 0;
};

inline int step_of(float level) { return static_cast<int>(std::floor(level)); }

// The colour of the night, which is mixed into outlines.
constexpr Color ink{0x1a1233};

}
