#include "screens/packs/sheet_pictures.hpp"

#include <png.h>

#include <algorithm>

namespace qf {

bool PackSheet::load(const files::Path& png) {
    constexpr png_uint_32 largest = 4096;
    pixels_ = {};
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, png.c_str())) return false;
    image.format = PNG_FORMAT_RGBA;
    Pixels read{{image.width, image.height}, {}};
    if (image.width <= largest && image.height <= largest) read.rgba.resize(PNG_IMAGE_SIZE(image));
    const bool whole =
        !read.rgba.empty() && png_image_finish_read(&image, nullptr, read.rgba.data(), 0, nullptr);
    png_image_free(&image);
    if (!whole) return false;
    for (std::size_t i = 0; i < read.rgba.size(); i += 4)
        for (std::size_t part = 0; part < 3; ++part)
            read.rgba[i + part] = static_cast<std::uint8_t>(read.rgba[i + part] * read.rgba[i + 3] / 255);
    pixels_ = std::move(read);
    return true;
}

Texture PackSheet::part(Rect part) const {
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
