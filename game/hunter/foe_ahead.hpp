#pragma once

#include "engine/base/geometry.hpp"

#include <optional>

namespace qf {

class Body;

// The target for players who aim with keys alone: the nearest foe in the hunter's walking direction.
std::optional<Vec2> foe_ahead(const Body& hunter, Vec2 way);

}
