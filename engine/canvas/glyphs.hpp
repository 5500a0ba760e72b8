#pragma once

#include "engine/canvas/fonts.hpp"
#include "engine/canvas/picture.hpp"

#include <unordered_map>

namespace qf {

// Letters on the graphics card, each at the size, part of a pixel and outline at which it is seen.
class Glyphs {
public:
    Glyphs() = default;
    ~Glyphs();
    Glyphs(const Glyphs&) = delete;
    Glyphs& operator=(const Glyphs&) = delete;

    struct Glyph { Vec2 corner, size, place; };  // from the pen; on the texture. All in window pixels
    const Glyph& find(Font font, char32_t letter, float size, float outline, float aside);

    void start_frame();  // makes room, if little is left
    unsigned texture();

private:
    Glyph add(const LetterPixels& letter);

    unsigned texture_ = 0;
    Vec2i pen_{1, 1};
    int row_height_ = 0;
    std::unordered_map<std::uint64_t, Glyph> all_;
};

}
