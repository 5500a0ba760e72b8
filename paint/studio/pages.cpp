#include "paint/studio/pages.hpp"

#include "engine/atlas/atlas.hpp"
#include "paint/toolbox/fingerprint.hpp"

#include <algorithm>
#include <array>
#include <unordered_map>
#include <utility>

namespace qf::paint {

namespace {

constexpr int largest_page = 2048,
              small_page = 512,  // several of them lie on one layer of the graphics card
    gap = 1;                     // clear pixels between pictures, so that none bleeds into another

// A page is filled from the top; the skyline tells how far down each column is taken.
class Skyline {
public:
    explicit Skyline(int size) : size_(size), taken_(static_cast<std::size_t>(size)) {}

    std::optional<Vec2i> place(Vec2i size) {
        std::optional<Vec2i> best;
        for (int x = 0; x + size.x <= size_; ++x) {
            int top = *std::max_element(taken_.begin() + x, taken_.begin() + x + size.x);
            if (top + size.y <= size_ && (!best || top < best->y)) best = Vec2i(x, top);
        }
        if (best) std::fill_n(taken_.begin() + best->x, size.x, best->y + size.y);
        return best;
    }

private:
    int size_;
    std::vector<int> taken_;
};

// Pictures that no light of the world falls on have clear normals, and need no page for them.
bool is_lit(const Picture& picture) {
    return std::ranges::any_of(picture.normals.pixels(),
                               [](std::uint32_t pixel) { return pixel != Image::clear; });
}

Vec2i size_of(const Picture& picture) { return {picture.colors.width(), picture.colors.height()}; }

// Small subjects get a small page.
int page_size_for(std::span<const Picture> pictures) {
    std::int64_t area = 0, widest = 0;
    for (const Picture& picture : pictures) {
        Vec2i size = size_of(picture) + gap;
        area += static_cast<std::int64_t>(size.x) * size.y;
        widest = std::max<std::int64_t>({widest, size.x, size.y});
    }
    int size = 64;
    while (size < largest_page &&
           (size < widest || static_cast<double>(size) * size * 0.88 < static_cast<double>(area)))
        size *= 2;
    return size == 2 * small_page && widest <= small_page ? small_page : size;
}

// The order in which pictures are laid out: neighbours whose names begin alike together, since they are seen
// together and pages are loaded when first needed; among them the tallest first.
std::vector<std::size_t> family_by_family(std::span<const Picture> pictures) {
    std::vector<std::array<std::size_t, 3>> order;  // family, height from the tallest, number
    std::size_t family = 0;
    std::string_view last;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const std::string_view name = pictures[i].name, thing = name.substr(0, name.find('/'));
        if (thing != std::exchange(last, thing)) ++family;
        order.push_back({family, static_cast<std::size_t>(largest_page - pictures[i].colors.height()), i});
    }
    std::ranges::sort(order);
    std::vector<std::size_t> numbers;
    for (const auto& entry : order) numbers.push_back(entry[2]);
    return numbers;
}

void copy(const Picture& picture, const AtlasPicture& place, int page_size, AtlasPage& colors,
          AtlasPage& normals) {
    for (int y = 0; y < place.height; ++y)
        for (int x = 0; x < place.width; ++x) {
            Color color = picture.colors.get(x, y);
            std::uint32_t normal = picture.normals.packed(x, y);
            std::uint32_t pixel = pack({color.r * color.a, color.g * color.a, color.b * color.a, color.a});
            std::size_t at =
                4 * (static_cast<std::size_t>(place.y + y) * static_cast<std::size_t>(page_size) +
                     static_cast<std::size_t>(place.x + x));
            for (std::size_t byte = 0; byte < 4; ++byte) {
                colors.rgba[at + byte] = static_cast<std::uint8_t>(pixel >> (8 * byte));
                normals.rgba[at + byte] = static_cast<std::uint8_t>(normal >> (8 * byte));
            }
        }
}

}

bool write_pages(const files::Path& art, const std::string& name, std::span<const Picture> pictures) {
    Atlas atlas{.page_size = page_size_for(pictures), .normals = std::ranges::any_of(pictures, is_lit)};
    atlas.pictures.resize(pictures.size());
    const std::vector<std::size_t> order = family_by_family(pictures);

    std::vector<Skyline> skylines;
    std::unordered_map<std::string, std::size_t> placed;
    std::vector<std::size_t> to_copy;
    for (std::size_t index : order) {
        const Picture& picture = pictures[index];
        Vec2i size = size_of(picture);
        if (size.x + gap > atlas.page_size || size.y + gap > atlas.page_size) return false;
        AtlasPicture& entry = atlas.pictures[index];
        auto [same, is_new] = placed.emplace(fingerprint(picture), index);
        if (!is_new) entry = atlas.pictures[same->second];
        entry.name = picture.name;
        entry.width = size.x, entry.height = size.y;
        entry.scale = picture.scale;
        entry.root_x = static_cast<float>(picture.foot.x) / picture.scale;
        entry.root_y = static_cast<float>(picture.foot.y) / picture.scale;
        if (!is_new) continue;
        to_copy.push_back(index);
        std::optional<Vec2i> place;
        // Only the last two pages are filled, so that a family lies together.
        for (std::size_t page = std::max<std::size_t>(skylines.size(), 2) - 2; !place; ++page) {
            if (page == skylines.size()) skylines.emplace_back(atlas.page_size);
            place = skylines[page].place(size + gap);
            entry.page = static_cast<int>(page);
        }
        entry.x = place->x, entry.y = place->y;
    }

    atlas.pages = static_cast<int>(skylines.size());
    std::vector<AtlasPage> pages;
    std::size_t bytes =
        4 * static_cast<std::size_t>(atlas.page_size) * static_cast<std::size_t>(atlas.page_size);
    for (PageLayer layer : {PageLayer::colour, PageLayer::normal})
        for (int page = 0; page < atlas.pages; ++page)
            pages.push_back({layer, page, std::vector<std::uint8_t>(bytes)});
    for (std::size_t index : to_copy) {
        const AtlasPicture& entry = atlas.pictures[index];
        auto page = static_cast<std::size_t>(entry.page);
        copy(pictures[index], entry, atlas.page_size, pages[page], pages[page + skylines.size()]);
    }
    if (!atlas.normals) pages.resize(skylines.size());
    return write_atlas(art, name, atlas, pages);
}

}
