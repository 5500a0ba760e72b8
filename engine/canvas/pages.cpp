#include "engine/canvas/pages.hpp"

#include "engine/base/log.hpp"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <algorithm>

namespace qf {

namespace {

constexpr int side = Pages::side, most_layers = 255;

unsigned new_array(int layers) {
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, side, side, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

CardMemory memory_of(int layers) {
    constexpr std::size_t pixel_bytes = 4;
    return CardMemory(static_cast<std::size_t>(layers) * side * side * pixel_bytes);
}

// An array's size is fixed for good, so a longer one takes over what the old one held.
void copy_layers(unsigned from, unsigned to, int layers) {
    int bound = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &bound);
    unsigned reader = 0;
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
    glBindTexture(GL_TEXTURE_2D_ARRAY, to);
    for (int layer = 0; layer < layers; ++layer) {
        glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, from, 0, layer);
        glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, side, side);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<unsigned>(bound));
    glDeleteFramebuffers(1, &reader);
}

bool has(const Atlas& atlas, PageLayer layer) {
    return layer == PageLayer::colour || (layer == PageLayer::normal ? atlas.normals : atlas.emission);
}

}

Pages::Pages() { arrays_[static_cast<std::size_t>(PageLayer::colour)] = {new_array(1), 1, 1, memory_of(1)}; }

Pages::~Pages() {
    for (const Array& array : arrays_) glDeleteTextures(1, &array.texture);
}

// Layers are made as pages need them: most of an atlas is never seen in one sitting.
int Pages::new_layer(PageLayer layer) {
    constexpr int spare = 1;  // so that not every page makes the array anew; each takes 16 MB
    Array& array = arrays_[static_cast<std::size_t>(layer)];
    if (array.used == most_layers) return most_layers;
    if (array.used == array.layers) {
        int layers = std::min(array.used + 1 + spare, most_layers);
        unsigned longer = new_array(layers);
        copy_layers(array.texture, longer, array.used);
        glDeleteTextures(1, &array.texture);
        array = {longer, layers, array.used, memory_of(layers)};
    }
    return array.used++;
}

Pages::Layers Pages::load(const Atlas& atlas, std::uint16_t number, int page) {
    std::array<std::uint8_t, 3> layers{0, 0, 0};
    for (PageLayer layer : {PageLayer::colour, PageLayer::normal, PageLayer::emission}) {
        if (!has(atlas, layer)) continue;
        auto index = static_cast<std::size_t>(layer);
        auto pixels = read_page(art_folder(), atlas_name(number), atlas, layer, page);
        int place = pixels && atlas.page_size <= side ? new_layer(layer) : most_layers;
        if (place == most_layers) {
            log::error(fmt::format("{}: page {} is damaged or does not fit",
                                   (art_folder() / atlas_name(number)).string() + ".pages", page));
            continue;
        }
        glBindTexture(GL_TEXTURE_2D_ARRAY, arrays_[index].texture);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, place, atlas.page_size, atlas.page_size, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, pixels->rgba.data());
        layers[index] = static_cast<std::uint8_t>(place + 1);
    }
    return {layers[0], layers[1], layers[2]};
}

Pages::Layers Pages::layers(const Picture& picture) {
    const Atlas* atlas = atlas_at(picture.texture);
    if (!atlas || picture.page >= atlas->pages) return {};
    if (loaded_.size() <= picture.texture) loaded_.resize(picture.texture + 1u);
    auto& pages = loaded_[picture.texture];
    pages.resize(static_cast<std::size_t>(atlas->pages));
    std::optional<Layers>& page = pages[picture.page];
    if (!page) page = load(*atlas, picture.texture, picture.page);
    return *page;
}

}
