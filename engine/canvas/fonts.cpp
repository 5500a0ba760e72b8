/*
 * Measures letters and turns them into coverage pixels with FreeType, using hand-drawn outlines,
 * or else a box, for letters that a font lacks. Both fonts are opened at the first request and
 * stay open. Advances are cached for each letter, but pixels are made anew at every call. Font
 * letters and substitutes share the same path: shift by the subpixel, fill or stroke, and
 * strengthen if small. The library and the faces are shared without a lock, so calls from
 * different threads must not overlap.
 */
#include "engine/canvas/fonts.hpp"

#include "engine/base/log.hpp"
#include "engine/canvas/extra_glyphs.hpp"
#include "engine/files/files.hpp"

#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <array>
#include <cmath>
#include <unordered_map>

namespace qf {

namespace {

FT_Library library() {
    static const FT_Library opened = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return opened;
}

struct OpenFont {
    FT_Face face = nullptr;  // null: the file is missing, and letters show as boxes
    // Kept if the file can't be opened, so that layout still has line heights to work with.
    FontLines lines{1.0f, 0.2f, 1.2f};
    // In multiples of the type size, so one entry serves all sizes. Substitutes are stored too.
    std::unordered_map<char32_t, float> advances;
};

OpenFont open(Font font) {
    files::Path path =
        files::program_folder() / "fonts" / (font == Font::heading ? "barlow-600.woff" : "barlow-500.woff");
    OpenFont opened;
    if (FT_New_Face(library(), path.c_str(), 0, &opened.face) != 0) {
        log::error(fmt::format("{}: missing, or not a font", path.string()));
        opened.face = nullptr;
        return opened;
    }
    float em = opened.face->units_per_EM;
    // FreeType gives the descender as a negative number below the baseline; the sign is changed to
    // make the descent a positive length.
    opened.lines = {opened.face->ascender / em, -opened.face->descender / em, opened.face->height / em};
    return opened;
}

OpenFont& font_file(Font font) {
    // The order must match the values of Font, which serve as the index.
    static std::array<OpenFont, 2> all{open(Font::body), open(Font::heading)};
    return all[static_cast<std::size_t>(font)];
}

// An outline in 1/64 pixels that owns its memory, which FreeType's own struct doesn't.
class GlyphOutline {
public:
    GlyphOutline(int points, int contours) {
        FT_Outline_New(library(), static_cast<FT_UInt>(points), contours, &outline_);
    }
    ~GlyphOutline() { FT_Outline_Done(library(), &outline_); }
    GlyphOutline(const GlyphOutline&) = delete;
    GlyphOutline& operator=(const GlyphOutline&) = delete;
    FT_Outline* get() { return &outline_; }

private:
    FT_Outline outline_{};
};

// Needs an outline allocated for all corners and contours of the glyph. The counts start again
// from zero because FT_Outline_New sets them to the full capacity.
void draw_extra_glyph(const ExtraGlyph& glyph, float size, FT_Outline& outline) {
    outline.n_points = 0;
    outline.n_contours = 0;
    for (const auto& corners : glyph.outlines) {
        for (Vec2 corner : corners) {
            // Hundredths of the type size become 1/64 pixels, hence 64 / 100. A corner at 50 with
            // size 16 lands at 512, which is 8 pixels.
            outline.points[outline.n_points] = {std::lround(corner.x * size * 0.64f),
                                                std::lround(corner.y * size * 0.64f)};
            outline.tags[outline.n_points++] = FT_CURVE_TAG_ON;
        }
        // A contour is stored as the index of its last point, not as a length.
        outline.contours[outline.n_contours++] = static_cast<short>(outline.n_points - 1);
    }
}

int corner_count(const ExtraGlyph& glyph) {
    std::size_t count = 0;
    for (const auto& corners : glyph.outlines) count += corners.size();
    return static_cast<int>(count);
}

// Moves the given outline, so the caller can't use it again at its old place.
LetterPixels filled(FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    // Grows the box to whole pixels; the mask rounds down for negative numbers too. From -10 to 70
    // becomes -64 to 128, which is 3 pixels.
    box = {box.xMin & ~63, box.yMin & ~63, (box.xMax + 63) & ~63, (box.yMax + 63) & ~63};
    LetterPixels letter;
    letter.size = {(box.xMax - box.xMin) / 64, (box.yMax - box.yMin) / 64};
    // A space has no outline and ends here with an empty result, as does a letter larger than 1024
    // pixels.
    if (letter.size.x <= 0 || letter.size.y <= 0 || letter.size.x > 1024 || letter.size.y > 1024) return {};
    letter.corner = {box.xMin / 64, -box.yMax / 64};
    letter.coverage.resize(static_cast<std::size_t>(letter.size.x * letter.size.y));

    FT_Bitmap bitmap{};
    bitmap.rows = static_cast<unsigned>(letter.size.y);
    bitmap.width = static_cast<unsigned>(letter.size.x);
    // A positive pitch puts the top row first, which fits the downward y of `corner`.
    bitmap.pitch = letter.size.x;
    bitmap.buffer = letter.coverage.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Translate(&outline, -box.xMin, -box.yMin);
    FT_Outline_Get_Bitmap(library(), &outline, &bitmap);
    return letter;
}

LetterPixels edged(FT_Outline& outline, float width) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(library(), &stroker);
    // The width is the stroker's radius, so the band reaches that far to both sides of the
    // outline. The inside of a thick letter stays empty.
    FT_Stroker_Set(stroker, std::lround(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Stroker_ParseOutline(stroker, &outline, false);
    FT_UInt points = 0, contours = 0;
    FT_Stroker_GetCounts(stroker, &points, &contours);
    GlyphOutline edge(static_cast<int>(points), static_cast<int>(contours));
    // FT_Stroker_Export appends after the points already counted, so the new outline must first
    // count as empty.
    edge.get()->n_points = 0;
    edge.get()->n_contours = 0;
    FT_Stroker_Export(stroker, edge.get());
    FT_Stroker_Done(stroker);
    return filled(*edge.get());
}

// Makes thin strokes stronger: below one pixel they would be too faint to read.
void strengthen(LetterPixels& letter) {
    // The power below 1 lifts the middle values and keeps both ends: 64 becomes 94, while 0 and
    // 255 stay.
    static const auto stronger = [] {
        std::array<std::uint8_t, 256> table;
        for (std::size_t i = 0; i < table.size(); ++i)
            table[i] =
                static_cast<std::uint8_t>(std::lround(255 * std::pow(static_cast<float>(i) / 255, 0.72f)));
        return table;
    }();
    for (std::uint8_t& pixel : letter.coverage) pixel = stronger[pixel];
}

// The inner rectangle runs the other way round and so is a hole, which leaves a frame 5 wide.
const ExtraGlyph& unknown_letter() {
    static const ExtraGlyph box{
        0, 50, {{{5, 0}, {45, 0}, {45, 70}, {5, 70}}, {{10, 5}, {10, 65}, {40, 65}, {40, 5}}}};
    return box;
}

// Our replacement for a letter that the font lacks; null if the font has it.
const ExtraGlyph* substitute(const OpenFont& font, char32_t letter) {
    // Index 0 means that the font lacks the letter. A null result therefore also promises the
    // callers that the face is open.
    if (font.face && FT_Get_Char_Index(font.face, letter)) return nullptr;
    const ExtraGlyph* drawn = extra_glyph(letter);
    return drawn ? drawn : &unknown_letter();
}

}

float letter_advance(Font font, char32_t letter) {
    if (letter < ' ') return 0;
    OpenFont& file = font_file(font);
    // A single lookup both finds a known letter and reserves the place for a new one, which is
    // filled in below.
    auto [entry, added] = file.advances.emplace(letter, 0.0f);
    if (!added) return entry->second;
    if (const ExtraGlyph* glyph = substitute(file, letter)) return entry->second = glyph->advance / 100;
    // Without scaling, the advance is in font units; divided by the units per em, it fits any size
    // and isn't rounded to pixels.
    FT_Load_Char(file.face, letter, FT_LOAD_NO_SCALE);
    return entry->second =
               static_cast<float>(file.face->glyph->metrics.horiAdvance) / file.face->units_per_EM;
}

const FontLines& font_lines(Font font) { return font_file(font).lines; }

LetterPixels letter_pixels(Font font, char32_t letter, float size, float outline, float subpixel_x) {
    OpenFont& file = font_file(font);
    auto draw = [&](FT_Outline& shape) {
        // The shift comes before the pixels are made, so that it changes their coverage: 0.25
        // moves the shape by 16 units.
        FT_Outline_Translate(&shape, std::lround(subpixel_x * 64), 0);
        LetterPixels pixels = outline > 0 ? edged(shape, outline) : filled(shape);
        if (size < 16) strengthen(pixels);
        return pixels;
    };
    if (const ExtraGlyph* glyph = substitute(file, letter)) {
        GlyphOutline shape(corner_count(*glyph), static_cast<int>(glyph->outlines.size()));
        draw_extra_glyph(*glyph, size, *shape.get());
        return draw(*shape.get());
    }
    // Light hinting aligns heights to whole pixels and doesn't change widths. Letters of 6.5 to 9 pixels
    // are made 9 pixels tall, or there would be no gap between an i and its dot.
    float height = size > 6.5f ? std::max(size, 9.0f) : size;
    // The face is shared by all sizes, so the size is set before each load. At 72 dpi a point is a
    // pixel: size 7 gives a width of 448 and a height of 576, in 1/64 pixels.
    FT_Set_Char_Size(file.face, std::lround(size * 64), std::lround(height * 64), 72, 72);
    if (FT_Load_Char(file.face, letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) return {};
    return draw(file.face->glyph->outline);
}

}
