#include "engine/canvas/offscreen.hpp"

namespace qf {

struct Offscreen::Context {};
Offscreen::Offscreen() = default;
Offscreen::~Offscreen() = default;
Offscreen::operator bool() const { return false; }  // pages only have their canvas
void Offscreen::finish() const {}

}
