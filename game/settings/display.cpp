/*
 * Reads and changes the display part of settings() in place: setters clamp or filter a value
 * before they store it, and getters work out the value in effect from the stored one. Only
 * frame_cap() and fitted_window() work from their argument alone.
 */
#include "game/settings/display.hpp"

#include "engine/text/lang.hpp"
#include "game/content/rarities.hpp"

#include <algorithm>
#include <cmath>

namespace qf::display {

static DisplaySettings& chosen() { return settings().display; }

float hunt_zoom(bool touch) {
    constexpr float usual = 0.8f, usual_for_fingers = 1.15f;
    return chosen().hunt_zoom.value_or(touch ? usual_for_fingers : usual);
}

void set_hunt_zoom(float value) {
    chosen().hunt_zoom = std::clamp(value, DisplaySettings::hunt_zoom_min, DisplaySettings::hunt_zoom_max);
}

void set_visibility(float value) { chosen().visibility = std::clamp(value, 0.0f, 1.0f); }

bool quickcast_enabled(bool touch) { return touch ? chosen().touch_quickcast : chosen().quickcast; }

bool loot_rarity_visible(std::string_view rarity) {
    const auto& hidden = chosen().hidden_loot_rarities;
    return std::ranges::find(hidden, rarity) == hidden.end();
}

void set_loot_rarity_visible(bool shown, std::string_view rarity) {
    if (std::ranges::find(rarities, rarity) == rarities.end()) return;
    std::vector<std::string> hidden;
    // Builds the list anew, which also drops names that rarities doesn't have.
    // loot_rarity_visible() still reads the old list meanwhile, so that one may be replaced only
    // after the loop.
    for (std::string_view known : rarities)
        if (known == rarity ? !shown : !loot_rarity_visible(known)) hidden.emplace_back(known);
    chosen().hidden_loot_rarities = std::move(hidden);
}

void cycle_scale() {
    chosen().scale = next_of(chosen().scale);
    chosen().scale_version = scale_settings_version;
}

int frame_cap(FramePacing pacing) {
    switch (pacing) {
        case FramePacing::fps_60: return 60;
        case FramePacing::fps_120: return 120;
        case FramePacing::fps_240: return 240;
        default: return 0;
    }
}

std::string frame_pacing_label() {
    std::string word(word_of(chosen().frame_pacing));
    if (frame_cap(chosen().frame_pacing) > 0) return word + " FPS";
    return std::string(lang::t("opt_fps_" + word));
}

Rect fitted_window(Rect usable) {
    constexpr Vec2 canvas{640, 360}, frame{16, 96};
    // A usable area of 1920 by 1040 leaves (1904, 944), which is (2, 2) whole canvases: a window
    // of 1280 by 720, moved by (320, 160) to the middle. On smaller screens the factor stays at 1,
    // even if the window doesn't fit.
    Vec2 times = glm::floor((usable.size - frame) / canvas);
    Vec2 size = canvas * std::max(1.0f, std::min(times.x, times.y));
    return {usable.pos + glm::floor((usable.size - size) * 0.5f), size};
}

}
