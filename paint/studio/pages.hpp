#pragma once

#include "paint/toolbox/painting.hpp"

#include <span>

namespace qf::paint {

// Arranges pictures on as few pages as possible and writes them as the atlas art/NAME. Equal pictures share
// their place.
bool write_pages(const files::Path& art, const std::string& name, std::span<const Picture> pictures);

}
