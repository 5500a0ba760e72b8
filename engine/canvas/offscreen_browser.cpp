#include "engine/canvas/offscreen.hpp"

namespace qf {

struct Offscreen::Context {};
Offscreen::Offscreen() = default;
Offscreen::~Offscreen() = default;
Offscreen::operator bool() const { return false; }  // a page has its canvas, and nothing else
void Offscreen::finish() const {}

}
