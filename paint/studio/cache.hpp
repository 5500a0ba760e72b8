#pragma once

#include "paint/toolbox/painting.hpp"

#include <optional>

// Stores finished pictures in the user's cache folder, so that all checkouts of the game share them.
namespace qf::paint::cache {

std::optional<Picture> find(const std::string& key);
void store(const std::string& key, const Picture& picture);
std::optional<std::string> find_file(const std::string& key);  // other files that take long to create
void store_file(const std::string& key, std::string_view bytes);
void remove_old();  // files that weren't used for a month

}
