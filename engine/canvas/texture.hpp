#pragma once

#include "engine/canvas/picture.hpp"

#include <cstddef>
#include <memory>
#include <span>

namespace qf {

// Pixels made while the game runs and changed in place: a piece of map, the light list, a distance field. For
// programs that read them, and in `rgba8` also a picture to draw (premultiplied). A drawn texture may die
// before the frame ends.
class Texture {
public:
    enum class Format { r8, rg8, rgba8, rgba32f };

    Texture(Vec2i size, Format format, bool smooth = false, bool repeat = false);  // all zero

    // `pixels` holds the rectangle's rows, one after the other; what lies outside the texture is refused.
    bool update(Vec2i corner, Vec2i size, std::span<const std::byte> pixels);
    Vec2i size() const;

    struct Data;
    const std::shared_ptr<Data>& data() const { return data_; }

private:
    std::shared_ptr<Data> data_;
};

}
