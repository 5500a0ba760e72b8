/*
 * Writes a key as "x,y" and reads it back, giving nullopt for spaces, a missing part, a number
 * beyond 32 bits or trailing text.
 */
#include "game/career/grid_key.hpp"

#include <charconv>

namespace qf {

std::string GridKey::text() const { return std::to_string(x) + ',' + std::to_string(y); }

std::optional<GridKey> GridKey::from_text(std::string_view text) {
    const char* end = text.data() + text.size();
    GridKey key;
    const auto x = std::from_chars(text.data(), end, key.x);
    // The end is tested before *x.ptr is read.
    if (x.ec != std::errc() || x.ptr == end || *x.ptr != ',') return std::nullopt;
    const auto y = std::from_chars(x.ptr + 1, end, key.y);
    if (y.ec != std::errc() || y.ptr != end) return std::nullopt;
    return key;
}

}
