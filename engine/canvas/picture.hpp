#pragma once

#include "engine/base/color.hpp"
#include "engine/base/geometry.hpp"

#include <cstdint>
#include <string_view>

namespace qf {

// A rectangle of a texture, with the size at which it is drawn. Cheap to copy, and valid as long as the
// window exists. A picture that wasn't found is drawn as a plain pink square.
struct Picture {
    std::uint16_t texture = 0, page = 0;
    Rect pixels;      // of that page
    Vec2 size{0, 0};  // in logical pixels
    Vec2 root{0, 0};  // the point that touches the ground, relative to the upper left corner

    explicit operator bool() const { return size.x > 0; }
    Picture part(Rect part) const;  // in logical pixels
};

// "icons/ember_flask" is a picture of the atlas "icons". Its page is loaded when it is first drawn.
Picture picture(std::string_view name);

}
