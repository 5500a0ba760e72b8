#pragma once

#include "engine/records/fields.hpp"

#include <optional>
#include <string>
#include <vector>

// The player's preferences, saved apart from hunters: plain fields, read and written wherever they are
// needed. Changing a field is enough; a SettingsFile notices it and saves it.
namespace qf {

WORDS(WindowMode, windowed, fullscreen);
WORDS(WindowScale, integer, fit);
WORDS(FramePacing, unlimited, vsync, (fps_60, "60"), (fps_120, "120"), (fps_240, "240"));
// The biome's own weather, a fixed one, or that of the party's host
WORDS(Sky, (local, "auto"), clear, rain, snow, leader);

// How to read a switch that was saved as something other than true or false.
enum class Reads {
    as_default,
    as_off,
    as_truth,  // numbers count: 0 is off, any other is on
};

struct DisplaySettings {
    static constexpr float hunt_zoom_min = 0.3f, hunt_zoom_max = 1.5f;
    static constexpr float usual_effects = 0.5f;

    WindowMode mode = WindowMode::windowed;
    WindowScale scale = WindowScale::fit;
    std::optional<int> scale_version;  // 2 since new players no longer get whole-number scaling
    FramePacing frame_pacing = FramePacing::unlimited;
    float visibility = 0.9f;         // how much the darkness of the night is lifted
    std::optional<float> hunt_zoom;  // empty: the default for the input device
    Sky sky = Sky::local;
    float effects = usual_effects;  // the share of all effects that is shown
    bool sheet_on_right = false;    // the character panel docks at the right edge
    bool title_cinematic = true;
    bool haven_at_dawn = false;

    bool hunt_refuges = true, screen_shake = true, vibration = true, compact_hud = true;
    bool cooldown_progress = true, cooldown_ready = true;
    bool quickcast = true, touch_quickcast = true, cast_indicators = true;
    bool companion_loot = true, skip_hidden_loot = false;
    std::vector<std::string> hidden_loot_rarities;

    bool class_mantles = false, own_cosmetic_art = true, swaying_scenery = true, show_blood = true;
    bool painted_actors = true, painted_marsh_drake = false;

    static void fields(auto& field, auto& display) {
        field("mode", display.mode);
        field("scale", display.scale);
        field("_v", display.scale_version);
        field("frame_pacing", display.frame_pacing);
        field("visibility", display.visibility, between(0, 1));
        field("hunt_zoom", display.hunt_zoom, between(hunt_zoom_min, hunt_zoom_max));
        field("sky", display.sky);
        field("effects", display.effects, between(0, 1));
        field("sheet_on_right", display.sheet_on_right, Reads::as_truth);
        field("title_cinematic", display.title_cinematic);
        field("haven_dawn_preview", display.haven_at_dawn);

        field("hunt_refuges", display.hunt_refuges);
        field("screen_shake", display.screen_shake);
        field("vibration", display.vibration);
        field("compact_hud", display.compact_hud);
        field("cooldown_progress", display.cooldown_progress);
        field("cooldown_ready", display.cooldown_ready);
        field("quickcast", display.quickcast);
        field("touch_quickcast", display.touch_quickcast, Reads::as_off);
        field("cast_indicators", display.cast_indicators);
        field("companion_loot", display.companion_loot);
        field("skip_hidden_loot", display.skip_hidden_loot);
        field("hidden_loot_rarities", display.hidden_loot_rarities);

        field("preview_regalia", display.class_mantles, Reads::as_truth);
        field("preview_cosmetic_art", display.own_cosmetic_art, Reads::as_truth);
        field("preview_scenery", display.swaying_scenery, Reads::as_truth);
        field("show_blood", display.show_blood, Reads::as_truth);
        field("preview_actor_art", display.painted_actors, Reads::as_truth);
        field("preview_marsh_drake", display.painted_marsh_drake, Reads::as_truth);
    }
    bool operator==(const DisplaySettings&) const = default;
};

// Music and effects: each can be switched off, and has a volume from 0 to 1.
struct AudioSettings {
    bool music = true, sfx = true;
    float music_vol = 1, sfx_vol = 1;

    static void fields(auto& field, auto& audio) {
        field("music", audio.music, Reads::as_truth);
        field("sfx", audio.sfx, Reads::as_truth);
        field("music_vol", audio.music_vol, between(0, 1));
        field("sfx_vol", audio.sfx_vol, between(0, 1));
    }
    bool operator==(const AudioSettings&) const = default;
};

struct Settings {
    DisplaySettings display;
    AudioSettings audio;
    bool operator==(const Settings&) const = default;
};

Settings& settings();
bool& settings_are_saved();  // false while they can't be written, and are lost when the game ends

}
