#pragma once

#include "game/land/world_window.hpp"

namespace qf {

// Ready-made worlds that the build puts beside the program, in case none can be generated. They end at their
// edges.
std::optional<WorldWindow> load_fallback_world(std::optional<std::uint32_t> seed,
                                               std::string_view biome_pool);

// Writes these worlds, for the build. `load_fallback_world` reads them from `worlds` beside the program.
bool write_fallback_worlds(const std::string& folder);

}
