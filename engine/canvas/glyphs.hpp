#pragma once

#include "engine/canvas/fonts.hpp"
#include "engine/canvas/pages.hpp"

#include <unordered_map>

namespace qf {

// Letters on the graphics card, one for each size, subpixel position and outline in use. They are on the
// first layer of the pages, so that text and pictures can be drawn in one call.
class Glyphs {
public:
    explicit Glyphs(const Pages& pages) : pages_(pages) {}

    // `corner` is relative to the pen, `place` is on the page. All in window pixels.
    struct Glyph {
        Vec2 corner, size, place;
    };
    const Glyph& find(Font font, char32_t letter, float size, float outline, float subpixel_x);

    void start_frame();  // clears the layer when it is half full

private:
    Glyph add(const LetterPixels& letter);

    const Pages& pages_;
    Vec2i pen_{1, 1};
    int row_height_ = 0;
    std::unordered_map<std::uint64_t, Glyph> all_;
};

}
