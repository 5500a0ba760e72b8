#pragma once

#include "engine/canvas/picture.hpp"

#include <cstddef>
#include <memory>
#include <span>

namespace qf {

// Pixels created and changed at run time: a piece of the map, the list of lights, a distance field. Programs
// can read them, and `rgba8` textures can also be drawn (premultiplied). A texture may be destroyed before
// the frame in which it was drawn ends.
class Texture {
public:
    enum class Format { r8, rg8, rgba8, rgba32f };

    Texture(Vec2i size, Format format, bool smooth = false, bool repeat = false);  // initially all zero

    // `pixels` holds the rectangle's rows one after another. Returns false if they don't match or lie outside
    // the texture.
    bool update(Vec2i corner, Vec2i size, std::span<const std::byte> pixels);
    Vec2i size() const;

    struct Data;
    const std::shared_ptr<Data>& data() const { return data_; }

private:
    std::shared_ptr<Data> data_;
};

}
