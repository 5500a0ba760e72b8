#pragma once

#include "paint/toolbox/painting.hpp"

#include <optional>

// Finished pictures, kept in the user's cache folder so that every checkout of the game shares them.
namespace qf::paint::cache {

std::optional<Picture> find(const std::string& key);
void keep(const std::string& key, const Picture& picture);
void forget_old();  // what nobody asked for in a month

}
