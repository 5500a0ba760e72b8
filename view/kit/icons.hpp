#pragma once

#include "engine/canvas/picture.hpp"

#include <string_view>

namespace qf {
struct CosmeticRecord;
struct ItemRecord;
}

// The icons of everything that is owned, learnt or picked up. Each is painted for the sizes at which it is
// shown, in logical pixels; for a size in between, the larger one is scaled down.
namespace qf::sprites {

Picture item_icon(const ItemRecord& item, float size = 14);
Picture item_icon(std::string_view kind, std::string_view rarity, float size = 14);  // "sword", "moonherb"
Picture pickup_picture(std::string_view kind);                           // as it lies on the ground
Picture cosmetic_icon(const CosmeticRecord& cosmetic, float size = 22);  // empty for pets
Picture icon(std::string_view id, float size = 16);  // of a skill, for example; empty if it has none

}
