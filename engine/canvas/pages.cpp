#include "engine/canvas/pages.hpp"

#include "engine/base/log.hpp"
#include "engine/base/memory.hpp"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <algorithm>
#include <limits>

namespace qf {

namespace {

constexpr int side = Pages::side, most_layers = 255;
constexpr std::uint32_t for_good = std::numeric_limits<std::uint32_t>::max();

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

Pages::Pages() {
    arrays_[static_cast<std::size_t>(PageLayer::colour)] = {new_array(1), 1, 1, {}, memory_of(1)};
}

Pages::~Pages() {
    for (const Array& array : arrays_) glDeleteTextures(1, &array.texture);
}

void Pages::keep(std::uint8_t colour_layer) { seen_[colour_layer] = for_good; }

void Pages::give_back_longest_unseen() {
    constexpr std::uint32_t a_while = 60;  // frames
    std::optional<Layers>* longest = nullptr;
    for (auto& pages : loaded_)
        for (std::optional<Layers>& page : pages)
            if (page && page->colour && (!longest || seen_[page->colour] < seen_[(*longest)->colour]))
                longest = &page;
    if (!longest || seen_[(*longest)->colour] + std::uint64_t{a_while} > frame_) return;
    const std::array<std::uint8_t, 3> layers{(*longest)->colour, (*longest)->normal, (*longest)->emission};
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (layers[i]) arrays_[i].given_back.push_back(layers[i] - 1);
    longest->reset();
}

int Pages::shared_layer(PageLayer layer) {
    std::optional<int>& shared = shared_[static_cast<std::size_t>(layer)];
    if (!shared) shared = new_layer(layer);
    if (layer == PageLayer::colour) keep(static_cast<std::uint8_t>(*shared + 1));
    return *shared;
}

// An array has room for what the Haven shows at one time, then for a hunt; each layer takes 16 MB. Later
// pages take the layers of those that were left behind, and only where all are still seen does the array
// grow.
int Pages::new_layer(PageLayer layer) {
    constexpr std::array<int, 3> few_of{4, 2, 1}, enough_of{9, 6, 1};  // colours, normals, emission
    const auto index = static_cast<std::size_t>(layer);
    Array& array = arrays_[index];
    const int enough = array.used < few_of[index] ? few_of[index] : enough_of[index];
    if (array.given_back.empty() && array.used >= enough_of[index]) give_back_longest_unseen();
    if (!array.given_back.empty()) {
        int layer_left = array.given_back.back();
        array.given_back.pop_back();
        return layer_left;
    }
    if (array.used == most_layers) return most_layers;
    if (array.used == array.layers) {
        int layers = std::max(array.used + 1, enough);
        unsigned longer = new_array(layers);
        copy_layers(array.texture, longer, array.used);
        glDeleteTextures(1, &array.texture);
        array = {longer, layers, array.used, {}, memory_of(layers)};
    }
    return array.used++;
}

Pages::Layers Pages::load(const Atlas& atlas, std::uint16_t number, int page) {
    std::array<std::uint8_t, 3> layers{0, 0, 0};
    const std::optional<Vec2i> shared = shared_corner(number, page);
    const Vec2i corner = shared.value_or(Vec2i(0));
    for (PageLayer layer : {PageLayer::colour, PageLayer::normal, PageLayer::emission}) {
        if (!has(atlas, layer)) continue;
        auto index = static_cast<std::size_t>(layer);
        auto pixels = read_page(art_folder(), atlas_name(number), atlas, layer, page);
        int place = most_layers;
        if (pixels && atlas.page_size <= side) place = shared ? shared_layer(layer) : new_layer(layer);
        if (place == most_layers) {
            log::error(fmt::format("{}: page {} is damaged or does not fit",
                                   (art_folder() / atlas_name(number)).string() + ".pages", page));
            continue;
        }
        glBindTexture(GL_TEXTURE_2D_ARRAY, arrays_[index].texture);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, corner.x, corner.y, place, atlas.page_size, atlas.page_size,
                        1, GL_RGBA, GL_UNSIGNED_BYTE, pixels->rgba.data());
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
    if (!page) {
        page = load(*atlas, picture.texture, picture.page);
        give_back_free_memory();  // the page's pixels, which the card has now
    }
    seen_[page->colour] = std::max(seen_[page->colour], frame_);
    return *page;
}

}
