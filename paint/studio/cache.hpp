#pragma once

#include "paint/toolbox/painting.hpp"

#include <optional>

// Finished pictures, kept in the user's cache folder so that every checkout of the game shares them.
namespace qf::paint::cache {

std::optional<Picture> find(const std::string& key);
void store(const std::string& key, const Picture& picture);
std::optional<std::string> find_file(const std::string& key);  // anything else that takes long to make
void store_file(const std::string& key, std::string_view bytes);
void remove_old();  // what nobody asked for in a month

}
