#pragma once

#include "engine/canvas/picture.hpp"

namespace qf {

// What will soon be drawn is read beside the frames, page by page. Whatever is drawn without a word is read
// at once, and that frame waits.
void expect(const Picture& picture);
void expect_all(std::string_view atlas);
bool expected_are_here();  // all pages, which may have to be fetched first
std::size_t pages_to_come();
void expect_programs();  // all shaders
void expect_much();      // makes room for all that a hunt shows, at once, instead of little by little

}
