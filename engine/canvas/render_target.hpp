#pragma once

#include "engine/canvas/texture.hpp"

namespace qf {

// A picture that can be drawn into and reused: the minimap, a burning crater, the light field, a preview.
// Initially transparent. `Canvas::paint` draws into it, `Canvas::target` shows it, and programs can read it
// like a texture. Its colours are premultiplied, so showing it looks exactly like drawing its content
// directly, including added light.
class RenderTarget {
public:
    // `size` is in logical pixels, `scale` is the number of pixels per logical pixel.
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
