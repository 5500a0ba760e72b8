#pragma once

#include "engine/base/geometry.hpp"
#include "game/settings/settings.hpp"

// Display settings that need more than a plain field
namespace qf::display {

inline constexpr int scale_settings_version = 2;

float hunt_zoom(bool touch = false);
void set_hunt_zoom(float value);
void set_visibility(float value);
bool quickcast_enabled(bool touch = false);

bool loot_rarity_visible(std::string_view rarity);
void set_loot_rarity_visible(bool shown, std::string_view rarity);  // unknown rarities are ignored

// Returns the next enumerator; after the last comes the first.
template <class Enum>
Enum next_of(Enum value) {
    return static_cast<Enum>((static_cast<std::size_t>(value) + 1) % words<Enum>.size());
}
void cycle_scale();

int frame_cap(FramePacing pacing);  // frames per second; 0: unlimited
std::string frame_pacing_label();   // "60 FPS", or words in the player's language

// The best place for a window on a screen: the largest whole multiple of the canvas that fits with the
// window's frame.
Rect fitted_window(Rect usable);

}
