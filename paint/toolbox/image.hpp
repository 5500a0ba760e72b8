/*
 * Holds an image as one array of 32-bit pixels, row after row, with red in the lowest bits. Colors
 * are converted on the way in and out, while the packed calls move pixels without any rounding.
 * Both ways check bounds, but pixels() hands out the array itself.
 */
#pragma once

#include "engine/base/color.hpp"
#include "engine/files/files.hpp"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace qf::paint {

// Pixels with straight alpha. Everything outside is transparent.
class Image {
public:
    // A pixel with zero alpha but some color left isn't equal to this.
    static constexpr std::uint32_t clear = 0;

    Image() = default;
    Image(int width, int height, Color fill = {0, 0, 0, 0});

    int width() const { return width_; }
    int height() const { return height_; }
    bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }

    Color get(int x, int y) const;
    void set(int x, int y, Color color);   // replaces what is there
    void over(int x, int y, Color color);  // blends it over what is there
    std::uint32_t packed(int x, int y) const { return holds(x, y) ? pixels_[index(x, y)] : clear; }
    // Writes outside the image are dropped.
    void set_packed(int x, int y, std::uint32_t pixel) {
        if (holds(x, y)) pixels_[index(x, y)] = pixel;
    }
    // At least about half opaque. Outside the image this is false.
    bool solid(int x, int y) const { return packed(x, y) >> 24 >= 128; }

    void paste(const Image& other, int x, int y, bool flip = false);  // skips its transparent pixels
    Image part(int x, int y, int width, int height) const;
    Image enlarged(int times) const;
    bool save(const files::Path& png) const;

    // Don't resize it: the bounds checks rely on width times height entries.
    std::vector<std::uint32_t>& pixels() { return pixels_; }  // bytes: red, green, blue, alpha
    const std::vector<std::uint32_t>& pixels() const { return pixels_; }

private:
    // Call it only after holds: at width 10, (-1, 1) would silently give 9, the end of the row
    // above.
    std::size_t index(int x, int y) const {
        return static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) + static_cast<std::size_t>(x);
    }

    int width_ = 0, height_ = 0;
    std::vector<std::uint32_t> pixels_;
};

std::uint32_t pack(Color color);
Color unpack(std::uint32_t pixel);

}
