/*
 * Converts colors to and from packed pixels, and blends, copies, enlarges and saves images. The
 * pixel operations go through the bounds checks of packed and set_packed, so pasting or cutting
 * may reach past an edge. Saving hands the whole pixel array to libpng.
 */
#include "paint/toolbox/image.hpp"

#include <png.h>

#include <algorithm>

namespace qf::paint {

std::uint32_t pack(Color color) {
    auto byte = [](float part) {
        // Adding 0.5 rounds to the nearest step: 0.5 becomes 128. Unpacking a pixel and packing it
        // again gives the same pixel.
        return static_cast<std::uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
    };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

Color unpack(std::uint32_t pixel) {
    auto part = [pixel](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
    return {part(0), part(8), part(16), part(24)};
}

// Both sizes are widened before multiplying, so that large images don't overflow int. Neither may
// be negative.
Image::Image(int width, int height, Color fill)
    : width_(width),
      height_(height),
      pixels_(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), pack(fill)) {}

Color Image::get(int x, int y) const { return unpack(packed(x, y)); }

void Image::set(int x, int y, Color color) { set_packed(x, y, pack(color)); }

void Image::over(int x, int y, Color color) {
    // Leaving at zero alpha also keeps the divisor below above zero.
    if (!holds(x, y) || color.a <= 0) return;
    Color under = get(x, y);
    float alpha = color.a + under.a * (1 - color.a);
    // The new color's share of the result: alpha 0.5 over alpha 0.5 gives 0.75 in total and a
    // share of 2/3.
    Color mixed = under.mixed(color, color.a / alpha);
    set(x, y, mixed.with_alpha(alpha));
}

void Image::paste(const Image& other, int x, int y, bool flip) {
    for (int row = 0; row < other.height(); ++row)
        for (int column = 0; column < other.width(); ++column)
            over(x + column, y + row, other.get(flip ? other.width() - 1 - column : column, row));
}

Image Image::part(int x, int y, int width, int height) const {
    Image cut(width, height);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            cut.set_packed(column, row, packed(x + column, y + row));
    return cut;
}

Image Image::enlarged(int times) const {
    Image large(width_ * times, height_ * times);
    // Integer division repeats pixels: with `times` 3, columns 0 to 2 all read column 0.
    for (int y = 0; y < large.height(); ++y)
        for (int x = 0; x < large.width(); ++x) large.set_packed(x, y, packed(x / times, y / times));
    return large;
}

bool Image::save(const files::Path& png) const {
    png_image out{};
    out.version = PNG_IMAGE_VERSION;
    out.width = static_cast<png_uint_32>(width_);
    out.height = static_cast<png_uint_32>(height_);
    out.format = PNG_FORMAT_RGBA;
    // A row stride of 0 means tightly packed rows. The result is false if writing fails.
    return png_image_write_to_file(&out, png.c_str(), 0, pixels_.data(), 0, nullptr) != 0;
}

}
