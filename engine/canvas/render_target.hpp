#pragma once

#include "engine/canvas/texture.hpp"

namespace qf {

// A picture that is drawn into and kept: the minimap, a burning crater, the light field, a preview. Starts
// transparent. `Canvas::paint` fills it, `Canvas::target` shows it, programs read it like a texture. Its
// colours are premultiplied, so showing it looks exactly as if its content had been drawn there, added light
// included.
class RenderTarget {
public:
    // In logical pixels, with so many pixels to each of them.
    explicit RenderTarget(Vec2 size, float scale = 1, bool smooth = false);

    Vec2 size() const { return size_; }
    float scale() const { return scale_; }
    const Texture& texture() const { return texture_; }

private:
    Vec2 size_;
    float scale_;
    Texture texture_;
};

}
