#pragma once

#include "engine/canvas/fonts.hpp"
#include "engine/canvas/pages.hpp"

#include <unordered_map>

namespace qf {

// Letters on the graphics card, each at the size, part of a pixel and outline at which it is seen. They fill
// the first layer of the pages, so that text and pictures are drawn in one call.
class Glyphs {
public:
    explicit Glyphs(const Pages& pages) : pages_(pages) {}

    // From the pen; on the page. All in window pixels.
    struct Glyph {
        Vec2 corner, size, place;
    };
    const Glyph& find(Font font, char32_t letter, float size, float outline, float subpixel_x);

    void start_frame();  // makes room, if little is left

private:
    Glyph add(const LetterPixels& letter);

    const Pages& pages_;
    Vec2i pen_{1, 1};
    int row_height_ = 0;
    std::unordered_map<std::uint64_t, Glyph> all_;
};

}
