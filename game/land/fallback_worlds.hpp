#pragma once

#include "game/land/world_window.hpp"

namespace qf {

// Ready-made worlds that the build puts beside the program, in case none can be generated. They end at their
// edges.
std::optional<WorldWindow> load_fallback_world(std::optional<std::uint32_t> seed,
                                               std::string_view biome_pool);

// Writes these worlds; load_fallback_world reads the same folder.
bool write_fallback_worlds(const std::string& folder);

}
