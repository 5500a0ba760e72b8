#pragma once

#include "engine/atlas/atlas.hpp"

#include <string_view>

namespace qf {

// A page as it lies in its file: small, and unpacked in a few milliseconds. Colours come back exactly;
// normals are rounded as far as no eye sees it.
std::string packed(const AtlasPage& page, int page_size);
std::optional<AtlasPage> unpacked(std::string_view file, const Atlas& atlas);  // nothing: it is damaged

}
