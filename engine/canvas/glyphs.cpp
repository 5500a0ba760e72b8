/*
 * Rasterizes letters on first use and packs them in rows on layer 0 of the colour pages. find()
 * looks a letter up by its packed key and on a miss calls add(), which uploads the pixels at
 * `pen_`. start_frame() has to run before a frame's letters are looked up, because after a clear
 * new letters overwrite the places handed out earlier.
 */
#include "engine/canvas/glyphs.hpp"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

// Sizes that differ by less than 1/16 pixel share one glyph.
std::uint64_t key(Font font, char32_t letter, float size, float outline, float subpixel_x) {
    auto steps = [](float value, float fine) {
        return static_cast<std::uint64_t>(std::lround(value * fine));
    };
    // Bits 0 to 20 hold the letter, 21 to 36 the size, 37 to 48 the outline, 49 and 50 the
    // subpixel position, the rest the font. Size 12.5 is stored as 200.
    return static_cast<std::uint64_t>(letter) | (steps(size, 16) & 0xffff) << 21 |
           (steps(outline, 16) & 0xfff) << 37 | (steps(subpixel_x, 4) & 3) << 49 |
           static_cast<std::uint64_t>(font) << 51;
}

}

void Glyphs::start_frame() {
    if (pen_.y < Pages::side / 2) return;
    all_.clear();
    pen_ = {1, 1};
    row_height_ = 0;
}

Glyphs::Glyph Glyphs::add(const LetterPixels& letter) {
    if (letter.coverage.empty()) return {};
    Vec2i room = letter.size + 2;  // with an empty pixel on each side, for rotated letters
    if (pen_.x + room.x > Pages::side) {
        pen_ = {1, pen_.y + row_height_};
        row_height_ = 0;
    }
    if (pen_.y + room.y > Pages::side) return {};
    // Starts out transparent, so the border also erases what an earlier letter left there.
    std::vector<std::uint32_t> white(static_cast<std::size_t>(room.x * room.y));
    for (int y = 0; y < letter.size.y; ++y)
        for (int x = 0; x < letter.size.x; ++x)
            white[static_cast<std::size_t>((y + 1) * room.x + x + 1)] =
                0x01010101u * letter.coverage[static_cast<std::size_t>(y * letter.size.x + x)];
    glBindTexture(GL_TEXTURE_2D_ARRAY, pages_.texture(PageLayer::color));
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, pen_.x, pen_.y, 0, room.x, room.y, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                    white.data());
    Glyph glyph{letter.corner - 1, room, pen_};
    pen_.x += room.x;
    row_height_ = std::max(row_height_, room.y);
    return glyph;
}

const Glyphs::Glyph& Glyphs::find(Font font, char32_t letter, float size, float outline, float subpixel_x) {
    auto [entry, added] = all_.try_emplace(key(font, letter, size, outline, subpixel_x));
    // Empty results are stored as well, so a blank letter isn't rasterized again until the next
    // clear.
    if (added) entry->second = add(letter_pixels(font, letter, size, outline, subpixel_x));
    return entry->second;
}

}
