#pragma once

#include "engine/atlas/atlas.hpp"

#include <string_view>

namespace qf {

// The file format of a page: small, and unpacked in a few milliseconds. Colours are preserved exactly;
// normals are rounded, but not visibly.
std::string packed(const AtlasPage& page, int page_size);
// Returns nothing if the file is damaged.
std::optional<AtlasPage> unpacked(std::string_view file, const Atlas& atlas);

}
