#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Returns the country whose plants and stones stand at a place. Like the painted ground, countries reach over
// their chunks along winding borders (land.glsl), and mingle a little on both sides.
Biome country_at(const Chunk& chunk, Vec2 place);

// Returns the kind of tree that replaces one of `home` in the woods of another country.
PropKind tree_of(Biome country, PropKind kind, Biome home);

}
