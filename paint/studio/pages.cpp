#include "paint/studio/pages.hpp"

#include "engine/atlas/atlas.hpp"
#include "paint/toolbox/fingerprint.hpp"

#include <algorithm>
#include <cstring>
#include <unordered_map>
#include <utility>

namespace qf::paint {

namespace {

constexpr int largest_page = 2048;
constexpr int usual_page = 1024;          // a quarter of a texture layer, and the amount loaded at once
constexpr int small_page = 512, few = 6;  // up to this many small pages are better than a large one
constexpr int gap = 1;                    // transparent pixels between pictures, against bleeding

// A page is filled from the top. The skyline is the height up to which each column is occupied.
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

// Pictures that aren't lit have transparent normals. If none of an atlas is lit, its pages contain no
// normals.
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
    auto holds = [&](int pages, int size) { return pages * size * size * 0.88 >= static_cast<double>(area); };
    int size = 64;
    while (size < largest_page && (size < widest || (size < usual_page && !holds(1, size)))) size *= 2;
    return size > small_page && widest <= small_page && holds(few, small_page) ? small_page : size;
}

AtlasPicture described(const Picture& picture) {
    const Vec2 root = Vec2(picture.foot) / picture.scale;
    return {.name = picture.name,
            .width = picture.colors.width(),
            .height = picture.colors.height(),
            .scale = picture.scale,
            .root_x = root.x,
            .root_y = root.y};
}

using Family = std::vector<AtlasPicture*>;

// Groups neighbours whose names are equal up to the first or second slash: all clips of a body, or all clips
// of one of its variants.
std::vector<Family> families_of(const Family& all, int strokes) {
    std::vector<Family> families;
    std::string_view last;
    for (AtlasPicture* picture : all) {
        const std::string_view name = picture->name;
        std::size_t end = name.find('/');
        for (int i = 1; i < strokes && end != name.npos; ++i) end = name.find('/', end + 1);
        const std::string_view thing = name.substr(0, end);
        if (thing != std::exchange(last, thing)) families.emplace_back();
        families.back().push_back(picture);
    }
    return families;
}

std::int64_t area_of(const Family& family) {
    std::int64_t area = 0;
    for (const AtlasPicture* picture : family)
        area += std::int64_t{picture->width + gap} * (picture->height + gap);
    return area;
}

// Puts a family on the first page that has room for all of it, or on new pages.
void lay_out(Family family, int page_size, std::vector<Skyline>& pages, std::size_t first_page = 0) {
    std::ranges::stable_sort(family, std::greater(), [](auto* each) { return each->width + each->height; });
    std::span<AtlasPicture* const> left = family;
    for (std::size_t page = first_page; !left.empty(); ++page) {
        const bool is_new = page == pages.size();
        Skyline filled = is_new ? Skyline(page_size) : pages[page];
        std::size_t placed = 0;
        for (AtlasPicture* picture : left) {
            const auto place = filled.place(Vec2i(picture->width, picture->height) + gap);
            if (!place) break;
            picture->page = static_cast<int>(page), picture->x = place->x, picture->y = place->y;
            ++placed;
        }
        if (!is_new && placed < left.size()) continue;
        if (is_new) pages.emplace_back(page_size);
        pages[page] = std::move(filled);
        left = left.subspan(placed);
    }
}

// Returns the number of pages. If there is more than one, each family stays on one page: it is drawn
// together, and a page is loaded when it is first drawn. A family that is too large for one page starts a new
// one, and each of its variants stays together.
int lay_out(const Family& all, int page_size) {
    std::vector<Skyline> pages;
    lay_out(all, page_size, pages);
    if (pages.size() == 1) return 1;
    pages.clear();
    for (Family& family : families_of(all, 1)) {
        if (area_of(family) < std::int64_t{page_size} * page_size) {
            lay_out(std::move(family), page_size, pages);
            continue;
        }
        const std::size_t first = pages.size();
        for (Family& coat : families_of(family, 2)) lay_out(std::move(coat), page_size, pages, first);
    }
    return static_cast<int>(pages.size());
}

void copy(const Picture& picture, const AtlasPicture& place, int page_size, AtlasPage& page) {
    for (int y = 0; y < place.height; ++y)
        for (int x = 0; x < place.width; ++x) {
            const Color color = picture.colors.get(x, y);
            const std::uint32_t normal = picture.normals.packed(x, y),
                                pixel =
                                    pack({color.r * color.a, color.g * color.a, color.b * color.a, color.a});
            const std::size_t at =
                4 * (static_cast<std::size_t>(place.y + y) * static_cast<std::size_t>(page_size) +
                     static_cast<std::size_t>(place.x + x));
            std::memcpy(&page.colors[at], &pixel, sizeof pixel);
            if (!page.normals.empty()) std::memcpy(&page.normals[at], &normal, sizeof normal);
        }
}

}

bool write_pages(const files::Path& art, const std::string& name, std::span<const Picture> pictures) {
    Atlas atlas{.page_size = page_size_for(pictures), .normals = std::ranges::any_of(pictures, is_lit)};
    for (const Picture& picture : pictures) atlas.pictures.push_back(described(picture));

    std::unordered_map<std::string, std::size_t> known;
    std::vector<std::size_t> shown_by;  // for each picture, the index of the first equal one
    Family distinct;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        AtlasPicture& entry = atlas.pictures[i];
        if (std::max(entry.width, entry.height) + gap > atlas.page_size) return false;
        shown_by.push_back(known.emplace(fingerprint(pictures[i]), i).first->second);
        if (shown_by[i] == i) distinct.push_back(&entry);
    }
    atlas.pages = lay_out(distinct, atlas.page_size);

    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const AtlasPicture& shown = atlas.pictures[shown_by[i]];
        atlas.pictures[i].page = shown.page, atlas.pictures[i].x = shown.x, atlas.pictures[i].y = shown.y;
    }
    const auto bytes =
        4 * static_cast<std::size_t>(atlas.page_size) * static_cast<std::size_t>(atlas.page_size);
    return write_atlas(art, name, atlas, [&](int number) {
        AtlasPage page{std::vector<std::uint8_t>(bytes),
                       std::vector<std::uint8_t>(atlas.normals ? bytes : 0)};
        for (std::size_t i = 0; i < pictures.size(); ++i)
            if (atlas.pictures[i].page == number && shown_by[i] == i)
                copy(pictures[i], atlas.pictures[i], atlas.page_size, page);
        return page;
    });
}

}
