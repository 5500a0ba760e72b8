/*
 * Reads and writes RGBA images with libpng's simplified interface. Reading multiplies the colours
 * by alpha, while writing stores the bytes as they are given.
 */
#include "engine/canvas/png.hpp"

#include "engine/base/log.hpp"

#include <fmt/format.h>
#include <png.h>

namespace qf {

std::optional<Pixels> read_png(const files::Path& path) {
    constexpr png_uint_32 largest = 4096;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, path.c_str())) return std::nullopt;
    image.format = PNG_FORMAT_RGBA;
    Pixels read{{image.width, image.height}, {}};
    // The size is known from the header, so an image with a side above 4096 is refused before
    // memory is reserved for it. Its buffer stays empty, which makes `whole` false.
    if (image.width <= largest && image.height <= largest) read.rgba.resize(PNG_IMAGE_SIZE(image));
    const bool whole =
        !read.rgba.empty() && png_image_finish_read(&image, nullptr, read.rgba.data(), 0, nullptr);
    // Needed when png_image_finish_read was skipped; after it, this does nothing.
    png_image_free(&image);
    if (!whole) return std::nullopt;
    // Premultiplies, rounding down: a colour of 200 with alpha 128 becomes 200 * 128 / 255 = 100.
    // Alpha itself is unchanged.
    for (std::size_t i = 0; i < read.rgba.size(); i += 4)
        for (std::size_t part = 0; part < 3; ++part)
            read.rgba[i + part] = static_cast<std::uint8_t>(read.rgba[i + part] * read.rgba[i + 3] / 255);
    return read;
}

bool write_png(const files::Path& path, const Pixels& pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(pixels.size.x);
    image.height = static_cast<png_uint_32>(pixels.size.y);
    image.format = PNG_FORMAT_RGBA;
    std::error_code ignored;  // if the folder is still missing, writing fails
    std::filesystem::create_directories(path.parent_path(), ignored);
    // The row stride of 0 means rows without gaps, so `rgba` must hold width * height * 4 bytes.
    if (png_image_write_to_file(&image, path.c_str(), 0, pixels.rgba.data(), 0, nullptr)) return true;
    log::error(fmt::format("{}: could not be written: {}", path.string(), image.message));
    return false;
}

}
