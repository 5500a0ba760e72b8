/*
 * Picks the painted ground shadow that fits the width asked for and stretches it to the exact
 * size.
 */
#include "view/kit/soft_pictures.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace qf::sprites {

// Uses the next larger one of the painted shadows.
Picture shadow_picture(Vec2 size) {
    constexpr std::array painted_widths{8, 14, 16, 24, 34, 48, 72, 104};
    // Width 20 finds 24. Above 104 nothing fits, and the widest is stretched.
    auto fitting =
        std::ranges::find_if(painted_widths, [&](int width) { return static_cast<float>(width) >= size.x; });
    Picture shadow = picture(
        fmt::format("utility/shadow/{}", fitting == painted_widths.end() ? painted_widths.back() : *fitting));
    shadow.size = size;
    return shadow;
}

}
