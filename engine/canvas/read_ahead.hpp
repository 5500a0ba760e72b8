#pragma once

#include "engine/canvas/picture.hpp"

namespace qf {

// Loads pictures and shaders in the background before they are drawn. Those that weren't preloaded are loaded
// when first drawn, which delays that frame.
void preload(const Picture& picture);
void preload_all(std::string_view atlas);
// True when all pages are loaded, including those that must be fetched first. Also true if no frame was drawn
// since the last call, because then none would ever be loaded.
bool is_preload_finished();
std::size_t pending_pages();
void preload_programs();  // all shaders
// Makes room for everything a hunt shows in one step, instead of growing little by little.
void reserve_all_layers();

}
