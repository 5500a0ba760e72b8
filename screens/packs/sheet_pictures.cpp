/*
 * Decodes a picture file into pixels in main memory and draws it, in part or whole, through
 * textures made on the first draw and then kept. A part gets a new texture once its rectangle
 * changes. Neither control notices that the sheet was loaded again, so controls that have drawn
 * must be built anew after that.
 */
#include "screens/packs/sheet_pictures.hpp"

#include "engine/canvas/png.hpp"

#include <algorithm>

namespace qf {

bool PackSheet::load(const files::Path& png) {
    const std::optional<Pixels> read = read_png(png);
    pixels_ = read.value_or(Pixels());
    return read.has_value();
}

Texture PackSheet::part(Rect part) const {
    // A part of 16 by 16 at (60, 0) on a sheet of 64 by 64 is cut to 4 by 16.
    const Vec2i from(glm::clamp(part.pos, Vec2(0), Vec2(size()))),
        to(glm::clamp(part.pos + part.size, Vec2(from), Vec2(size()))), cut = to - from;
    Texture picture(glm::max(cut, Vec2i(1)), Texture::Format::rgba8);
    std::vector<std::uint8_t> rows;
    for (int y = 0; y < cut.y; ++y) {
        const auto begin = pixels_.rgba.begin() + ((from.y + y) * size().x + from.x) * 4;
        rows.insert(rows.end(), begin, begin + cut.x * 4);
    }
    if (!rows.empty()) picture.update({0, 0}, cut, std::as_bytes(std::span(rows)));
    return picture;
}

void SheetPart::draw(Canvas& canvas, Rect at) const {
    const Rect part = part_();
    if (part.size.x <= 0 || part.size.y <= 0) return;
    if (!picture_ || part != drawn_) picture_.emplace(sheet_.part(part)), drawn_ = part;
    const Vec2 fits = at.size / part.size;
    const float scale = std::min(fits.x, fits.y);
    // Enlarges by whole factors only, so that all pixels stay equally large: a factor of 2.5
    // becomes 2, while 0.8 is kept.
    const Vec2 size = glm::floor(part.size * (scale > 1 ? std::floor(scale) : scale));
    canvas.texture(*picture_, {glm::floor(at.center() - size / 2.0f), size});
}

float WholeSheet::content_height(float width) const {
    const Vec2 size(sheet_.size());
    return size.x > 0 ? std::floor(width * size.y / size.x) : 0;
}

void WholeSheet::draw(Canvas& canvas, Rect at) const {
    if (sheet_.size().x == 0) return;
    if (!picture_) picture_.emplace(sheet_.part({{0, 0}, Vec2(sheet_.size())}));
    canvas.texture(*picture_, at);
}

}
