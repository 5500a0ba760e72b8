#include "engine/app/covered_edges.hpp"

namespace qf {

Display::Covered edges_covered_now() { return {}; }  // desktops have no notch

}
