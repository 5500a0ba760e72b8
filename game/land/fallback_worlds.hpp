#pragma once

#include "game/land/world_window.hpp"

namespace qf {

// Ready-made worlds that the build leaves beside the program, for the day when none can be generated. They do
// not go on beyond their edges.
std::optional<WorldWindow> load_fallback_world(std::optional<std::uint32_t> seed,
                                               std::string_view biome_pool);

// Writes them; the folder is the one that load_fallback_world reads.
bool write_fallback_worlds(const std::string& folder);

}
