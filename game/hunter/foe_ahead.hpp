#pragma once

#include "engine/base/geometry.hpp"

#include <optional>

namespace qf {

class Body;

// Whom a player means who aims with keys alone: the nearest foe on the hunter's way.
std::optional<Vec2> foe_ahead(const Body& hunter, Vec2 way);

}
