#pragma once

#include "engine/canvas/picture.hpp"

namespace qf {

// What will soon be drawn is read beside the frames, page by page. Whatever is drawn without a word is read
// at once, and that frame waits.
void preload(const Picture& picture);
void preload_all(std::string_view atlas);
bool is_preload_finished();  // all pages, which may have to be fetched first
std::size_t pending_pages();
void preload_programs();    // all shaders
void reserve_all_layers();  // makes room for all that a hunt shows, at once, instead of little by little

}
