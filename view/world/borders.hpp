#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// The country whose plants and stones stand on a place. They follow the ground, whose countries reach over
// their chunks along winding borders (land.glsl), and mingle a little on both sides.
Biome country_at(const Chunk& chunk, Vec2 place);

// The kind of tree that takes the place of one from home in another country's woods.
PropKind tree_of(Biome country, PropKind kind, Biome home);

}
