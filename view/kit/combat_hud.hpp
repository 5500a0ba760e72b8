#pragma once

#include "view/kit/theme.hpp"

// The look of everything that players read while fighting: steel plates with a brass rim, wells sunk into
// them, and enamel that fills the wells.
namespace qf::combat_hud {

inline constexpr Color health{0x64ad82}, danger{0xd1645d};
inline constexpr Color stamina{0x79cbbd}, spent{0x35434c};
inline constexpr Color ally{0x7fd8ff};        // another hunter of the party
inline constexpr Color flask_burn{0xa6f0c2};  // the flask still heals
inline constexpr Color channel_lip{0x48525a}, steel{0x111a21}, bevel{0x29363e};

inline constexpr float desktop_chip_pitch = 24;
inline constexpr float touch_text_size = theme::size_title;

bool uses_desktop_compact(bool touch);  // touch screens have a layout of their own

// On touch screens the land shows through plates, and texts are larger.
ui::Box plate_style(float margin = 5, Color accent = theme::ember_dim, bool touch = false);
void draw_plain_plate(Canvas& canvas, Rect at, Color accent = theme::ember_dim, bool touch = false);
void draw_plate(Canvas& canvas, Rect at, Color accent = theme::ember_dim, bool touch = false);
void draw_channel(Canvas& canvas, Rect at);             // a well
void draw_enamel(Canvas& canvas, Rect at, Color tint);  // what fills it
void draw_gauge(Canvas& canvas, Rect well, float filled, Color tint);

TextStyle text_style(Color color, bool touch, float size = theme::size_body);
// Draws a text in the middle of a well, as large as possible: at most `most`, at least 7.
void draw_fitted(Canvas& canvas, std::string_view text, Rect well, float most);
float baseline(const TextStyle& style, Rect at);  // of vertically centred text

}
