#pragma once

#include "engine/base/geometry.hpp"
#include "engine/files/files.hpp"
#include "engine/records/fields.hpp"

#include <cstdint>
#include <string>
#include <vector>

// Painted pictures as the build leaves them in art/: NAME.atlas tells what is where, NAME.pages holds the
// pixels.
namespace qf {

struct AtlasPicture {
    std::string name;
    int page = 0, x = 0, y = 0, width = 0, height = 0;  // in pixels of the page
    float scale = 1;                                    // pixels to one logical pixel
    float root_x = 0, root_y = 0;  // the point that stands on the ground, in logical pixels

    FIELDS(name, page, x, y, width, height, scale, root_x, root_y)
};

// The layers that a page may have. Colours are premultiplied. A normal's axes (right, down, out of the
// picture) are 0 to 255 around 128, and its alpha says how far the pixel shines by itself, so that most
// atlases need no emission.
enum class PageLayer { colour, normal, emission };

struct Atlas {
    int page_size = 2048, pages = 0;
    bool normals = false, emission = false;
    std::vector<AtlasPicture> pictures;

    static void fields(auto& field, auto& atlas) {
        field("page_size", atlas.page_size, between(0, 4096));
        field("pages", atlas.pages, between(0, 999));
        field("normals", atlas.normals);
        field("emission", atlas.emission);
        field("pictures", atlas.pictures);
    }
};

struct AtlasPage {
    PageLayer layer = PageLayer::colour;
    int page = 0;
    std::vector<std::uint8_t> rgba;  // page_size x page_size x 4
};

files::Path art_folder();
std::optional<Atlas> read_atlas(const files::Path& folder, std::string_view name);

// Nothing when the file lacks that page or is damaged.
std::optional<AtlasPage> read_page(const files::Path& folder, std::string_view name, const Atlas& atlas,
                                   PageLayer layer, int page);

bool write_atlas(const files::Path& folder, std::string_view name, const Atlas& atlas,
                 const std::vector<AtlasPage>& pages);

}
