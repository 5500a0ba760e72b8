#pragma once

#include "engine/base/geometry.hpp"
#include "engine/files/files.hpp"
#include "engine/records/fields.hpp"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// Painted pictures as the build writes them to art/. NAME.atlas lists where each picture is. NAME.pages/ has
// one file per page, so that pages can be read or fetched one by one.
namespace qf {

struct AtlasPicture {
    std::string name;
    int page = 0, x = 0, y = 0, width = 0, height = 0;  // in pixels of the page
    float scale = 1;                                    // pixels to one logical pixel
    float root_x = 0, root_y = 0;  // the point that touches the ground, in logical pixels

    FIELDS(name, page, x, y, width, height, scale, root_x, root_y)
};

struct Atlas {
    int page_size = 2048, pages = 0;
    bool normals = false;
    std::vector<AtlasPicture> pictures;

    static void fields(auto& field, auto& atlas) {
        field("page_size", atlas.page_size, between(0, 4096));
        field("pages", atlas.pages, between(0, 999));
        field("normals", atlas.normals);
        field("pictures", atlas.pictures);
    }
};

// page_size x page_size pixels of 4 bytes each. Colours are premultiplied. The axes of a normal (right, down,
// out of the picture) are stored as 0 to 255, with 128 as zero. Its alpha is how much the pixel glows.
struct AtlasPage {
    std::vector<std::uint8_t> colors, normals;  // the latter only where the atlas has them
};

files::Path art_folder();
std::optional<Atlas> read_atlas(const files::Path& folder, std::string_view name);

// Browsers fetch a page when it is first needed. Returns false while that is under way.
bool is_page_fetched(const files::Path& folder, std::string_view name, int page);

// Returns nothing if the page is missing or damaged.
std::optional<AtlasPage> read_page(const files::Path& folder, std::string_view name, const Atlas& atlas,
                                   int page);

// Calls `painted` once for each page, in parallel on all processors.
bool write_atlas(const files::Path& folder, std::string_view name, const Atlas& atlas,
                 const std::function<AtlasPage(int page)>& painted);

}
