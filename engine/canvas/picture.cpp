/*
 * Turns names such as "icons/ember_flask" into Picture values. One static Store, shared by all the
 * functions here, holds the opened atlases, the outcome of each attempt to open one, and all known
 * pictures by full name. picture() first looks in that map; if the name is new, open_atlas() adds
 * the whole atlas to it, and a name that is still missing gets a placeholder. An atlas number is
 * its position in the store plus one, and atlases are not removed, so numbers stay valid.
 */
#include "engine/canvas/picture.hpp"

#include "engine/base/log.hpp"
#include "engine/base/text_map.hpp"
#include "engine/canvas/pages.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <deque>

namespace qf {

namespace {

struct OpenAtlas {
    std::string name;
    Atlas atlas;
};

struct Store {
    // A deque, because push_back leaves its elements where they are: pointers from atlas_at() and
    // names from atlas_name() survive the opening of more atlases.
    std::deque<OpenAtlas> atlases;  // number 1 is the first
    TextMap<bool> opened;
    TextMap<Picture> pictures;
};

Store& store() {
    static Store all;
    return all;
}

// Returns false if it can't be read. This is logged once, not for each of its pictures.
bool open_atlas(std::string_view name) {
    // The failure is noted before the file is read, so a missing atlas is tried and logged only
    // once. Success replaces it on the last line.
    auto [opened, is_new] = store().opened.emplace(name, false);
    if (!is_new) return opened->second;
    auto atlas = read_atlas(art_folder(), name);
    if (!atlas) {
        log::error(fmt::format("{}.atlas: missing or damaged", (art_folder() / name).string()));
        return false;
    }
    auto number = static_cast<std::uint16_t>(store().atlases.size() + 1);
    // The list moves out of the atlas before that is stored, so an Atlas from atlas_at() has no
    // pictures. Their data is in the map instead.
    const std::vector<AtlasPicture> pictures = std::exchange(atlas->pictures, {});
    store().atlases.push_back({std::string(name), *atlas});
    for (const AtlasPicture& entry : pictures) {
        Vec2 size(entry.width, entry.height);
        // A scale of zero or less counts as 1. With a scale of 2, an entry of 200 x 100 pixels
        // gets a logical size of 100 x 50.
        float scale = entry.scale > 0 ? entry.scale : 1;
        store().pictures[fmt::format("{}/{}", name, entry.name)] = {number,
                                                                    static_cast<std::uint16_t>(entry.page),
                                                                    {Vec2(entry.x, entry.y), size},
                                                                    size / scale,
                                                                    {entry.root_x, entry.root_y}};
    }
    return opened->second = true;
}

}

Picture picture(std::string_view name) {
    auto found = store().pictures.find(name);
    if (found != store().pictures.end()) return found->second;
    // Without a slash, find() gives npos and the whole name is taken as the atlas. Opening it may
    // add the picture, so the emplace below inserts only if it is still missing.
    bool has_atlas = open_atlas(name.substr(0, name.find('/')));
    auto [entry, missing] = store().pictures.emplace(name, Picture{});
    if (missing) {
        // The placeholder stays in the map with texture 0, so the error appears once per name.
        entry->second.size = {16, 16};  // drawn in pink
        if (has_atlas) log::error(fmt::format("picture \"{}\": not in its atlas", name));
    }
    return entry->second;
}

// Converts the part from logical pixels to page pixels. If 200 x 100 pixels are drawn at 100 x 50,
// the scale is 2, and a part at (10, 5) of size 20 x 10 covers 40 x 20 pixels, starting (20, 10)
// further in. An empty picture uses scale 1 to avoid dividing by zero. The part isn't clipped to
// the picture.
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

// Unlike atlas_at(), this needs the number of an opened atlas; 0 isn't allowed.
std::string_view atlas_name(std::uint16_t number) { return store().atlases[number - 1u].name; }

std::uint16_t atlas_number(std::string_view name) {
    // Once this succeeds, the name is in the store, so the search below finds it.
    if (!open_atlas(name)) return 0;
    const auto found = std::ranges::find(store().atlases, name, &OpenAtlas::name);
    return static_cast<std::uint16_t>(found - store().atlases.begin() + 1);
}

}
