#pragma once

#include "engine/base/geometry.hpp"
#include "engine/base/signal.hpp"
#include "game/settings/settings.hpp"

// The rules of the display settings that are more than a field.
namespace qf::display {

inline constexpr int scale_settings_version = 2;

// Those who show loot look again.
extern Signal<> loot_visibility_changed;

float hunt_zoom(bool touch = false);
void set_hunt_zoom(float value);
void set_visibility(float value);
bool quickcast_enabled(bool touch = false);

bool loot_rarity_visible(std::string_view rarity);
void set_loot_rarity_visible(bool shown, std::string_view rarity);  // no rarity: nothing changes

// The next one in its list; after the last comes the first.
template <class Enum>
Enum next_of(Enum value) {
    return static_cast<Enum>((static_cast<std::size_t>(value) + 1) % words<Enum>.size());
}
void cycle_scale();

int frame_cap(FramePacing pacing);  // pictures each second; 0: no cap
std::string frame_pacing_label();   // "60 FPS", or words in the player's language

// Where a window stands best on a screen: as many whole times the canvas as fit, with room for its frame.
Rect fitted_window(Rect usable);

}
