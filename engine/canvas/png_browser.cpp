/*
 * Replaces the PNG functions where there is no PNG code: both fail at once, without logging.
 */
#include "engine/canvas/png.hpp"

namespace qf {

std::optional<Pixels> read_png(const files::Path&) { return std::nullopt; }
bool write_png(const files::Path&, const Pixels&) { return false; }

}
