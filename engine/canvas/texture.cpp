/*
 * Creates OpenGL textures and uploads rectangles of pixels into them. Copies of a Texture share
 * one Data, and the GL texture is deleted with the last of them. The constructor allocates storage
 * of a fixed size and fills it through the same update that later changes use. All of this,
 * including destruction, needs a current GL context.
 */
#include "engine/canvas/render_target.hpp"
#include "engine/canvas/texture_data.hpp"

#include "engine/base/log.hpp"

#include <GLES3/gl3.h>

#include <vector>

namespace qf {

namespace {

// `stored` is the layout on the graphics card, `format` and `type` describe the pixels handed
// over, and `bytes` is the size of one such pixel.
struct PixelFormat {
    unsigned stored, format, type;
    std::size_t bytes;
};

PixelFormat pixel_format(Texture::Format format) {
    switch (format) {
        case Texture::Format::r8: return {GL_R8, GL_RED, GL_UNSIGNED_BYTE, 1};
        case Texture::Format::rg8: return {GL_RG8, GL_RG, GL_UNSIGNED_BYTE, 2};
        case Texture::Format::rgba8: return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, 4};
        case Texture::Format::rgba32f: return {GL_RGBA32F, GL_RGBA, GL_FLOAT, 16};
    }
    return {};
}

std::size_t area(Vec2i size) { return static_cast<std::size_t>(size.x) * static_cast<std::size_t>(size.y); }

}

Texture::Data::~Data() { glDeleteTextures(1, &name); }

Texture::Texture(Vec2i size, Format format, bool smooth, bool repeat) : data_(std::make_shared<Data>()) {
    // GL refuses sizes below 1. A request for 0 x 9000 becomes 1 x 8192, so callers must take the
    // real size from size().
    data_->size = glm::clamp(size, Vec2i(1), Vec2i(8192));
    data_->format = format;
    data_->smooth = smooth;
    glGenTextures(1, &data_->name);
    glBindTexture(GL_TEXTURE_2D, data_->name);
    glTexStorage2D(GL_TEXTURE_2D, 1, pixel_format(format).stored, data_->size.x, data_->size.y);
    // Few graphics cards can filter 32-bit floats.
    int filter = smooth && format != Format::rgba32f ? GL_LINEAR : GL_NEAREST;
    int wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    // glTexStorage2D leaves the pixels undefined, so zeros are uploaded explicitly.
    const std::vector<std::byte> zero(area(data_->size) * pixel_format(format).bytes);
    data_->memory = GpuMemory(zero.size());
    update({0, 0}, data_->size, zero);
}

bool Texture::update(Vec2i corner, Vec2i size, std::span<const std::byte> pixels) {
    PixelFormat format = pixel_format(data_->format);
    // Subtracting the size, already known to be positive, can't overflow, whereas corner + size
    // could.
    bool inside = corner.x >= 0 && corner.y >= 0 && size.x > 0 && size.y > 0 &&
                  corner.x <= data_->size.x - size.x && corner.y <= data_->size.y - size.y;
    if (!inside || pixels.size() != area(size) * format.bytes) {
        log::error("texture: an update outside the texture or with the wrong number of pixels was refused");
        return false;
    }
    glBindTexture(GL_TEXTURE_2D, data_->name);
    // Rows are packed without gaps. With GL's default alignment of 4, a row of three r8 pixels
    // would be read as four bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, corner.x, corner.y, size.x, size.y, format.format, format.type,
                    pixels.data());
    return true;
}

Vec2i Texture::size() const { return data_->size; }

// Keeps the unrounded size, while the texture gets whole pixels: 33.3 at scale 1.5 is 49.95, so
// 50.
RenderTarget::RenderTarget(Vec2 size, float scale, bool smooth)
    : size_(size), scale_(scale), texture_(Vec2i(glm::round(size * scale)), Texture::Format::rgba8, smooth) {}

}
