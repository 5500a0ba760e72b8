#include "engine/canvas/picture.hpp"

#include "engine/base/log.hpp"
#include "engine/base/text_map.hpp"
#include "engine/canvas/pages.hpp"

#include <fmt/format.h>

#include <deque>

namespace qf {

namespace {

struct OpenAtlas {
    std::string name;
    Atlas atlas;
    std::optional<int> first_nook;  // of its pages, which share a layer with other small ones
};

constexpr int nook_side = 512, nooks_in_a_row = Pages::side / nook_side;

struct Store {
    std::deque<OpenAtlas> atlases;  // number 1 stands first
    int nooks_taken = 0;
    TextMap<bool> opened;
    TextMap<Picture> pictures;
};

Store& store() {
    static Store all;
    return all;
}

std::optional<int> nooks_for(const Atlas& atlas) {
    int& taken = store().nooks_taken;
    if (atlas.page_size > nook_side || taken + atlas.pages > nooks_in_a_row * nooks_in_a_row) return {};
    return std::exchange(taken, taken + atlas.pages);
}

// False: it can't be read, which is said once and not for each of its pictures.
bool open_atlas(std::string_view name) {
    auto [opened, is_new] = store().opened.emplace(name, false);
    if (!is_new) return opened->second;
    auto atlas = read_atlas(art_folder(), name);
    if (!atlas) {
        log::error(fmt::format("{}.atlas: missing or damaged", (art_folder() / name).string()));
        return false;
    }
    auto number = static_cast<std::uint16_t>(store().atlases.size() + 1);
    const std::vector<AtlasPicture> pictures = std::exchange(atlas->pictures, {});
    store().atlases.push_back({std::string(name), *atlas, nooks_for(*atlas)});
    for (const AtlasPicture& entry : pictures) {
        Vec2 corner = shared_corner(number, entry.page).value_or(Vec2i(0));
        Vec2 size(entry.width, entry.height);
        float scale = entry.scale > 0 ? entry.scale : 1;
        store().pictures[fmt::format("{}/{}", name, entry.name)] = {number,
                                                                    static_cast<std::uint16_t>(entry.page),
                                                                    {corner + Vec2(entry.x, entry.y), size},
                                                                    size / scale,
                                                                    {entry.root_x, entry.root_y}};
    }
    return opened->second = true;
}

}

Picture picture(std::string_view name) {
    auto found = store().pictures.find(name);
    if (found != store().pictures.end()) return found->second;
    bool has_atlas = open_atlas(name.substr(0, name.find('/')));
    auto [entry, missing] = store().pictures.emplace(name, Picture{});
    if (missing) {
        entry->second.size = {16, 16};  // shown in pink
        if (has_atlas) log::error(fmt::format("picture \"{}\": no atlas has it", name));
    }
    return entry->second;
}

Picture Picture::part(Rect part) const {
    Picture picture = *this;
    Vec2 scale = size.x > 0 && size.y > 0 ? pixels.size / size : Vec2(1);
    picture.pixels = {pixels.pos + part.pos * scale, part.size * scale};
    picture.size = part.size;
    picture.root = root - part.pos;
    return picture;
}

const Atlas* atlas_at(std::uint16_t number) {
    return number > 0 && number <= store().atlases.size() ? &store().atlases[number - 1u].atlas : nullptr;
}

std::optional<Vec2i> shared_corner(std::uint16_t atlas, int page) {
    const std::optional<int> first = store().atlases[atlas - 1u].first_nook;
    if (!first) return {};
    return Vec2i((*first + page) % nooks_in_a_row, (*first + page) / nooks_in_a_row) * nook_side;
}

std::string_view atlas_name(std::uint16_t number) { return store().atlases[number - 1u].name; }

}
