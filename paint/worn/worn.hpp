#pragma once

#include "paint/toolbox/toolbox.hpp"

// Ornaments that every class wears alike: the game hangs them on the points of a body that its frames name.
namespace qf::paint {

std::vector<Order> wing_orders();   // "wings/rimecrest_wings/0", from the back's anchor
std::vector<Order> aura_orders();   // "aura/leaves/0", around the feet
std::vector<Order> flame_orders();  // "flame/0", from its root
std::vector<Order> relic_orders();  // "relic/rook_circuit", around its middle

}
