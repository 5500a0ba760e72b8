/*
 * Turns an image into a picture with a blank second layer of equal size, after marking two
 * opposite corners that are fully clear.
 */
#include "paint/toolbox/frame.hpp"

namespace qf::paint {

Picture framed(std::string name, Image colors, float scale) {
    constexpr std::uint32_t invisible = 1u << 24;  // invisible, but not trimmed
    Vec2i size(colors.width(), colors.height());
    for (Vec2i corner : {Vec2i(0, 0), size - 1})
        if (colors.packed(corner.x, corner.y) == Image::clear)
            colors.set_packed(corner.x, corner.y, invisible);
    // The size was read earlier because colors is moved from before the blank layer is built.
    return {std::move(name), std::move(colors), Image(size.x, size.y), {0, 0}, scale};
}

}
