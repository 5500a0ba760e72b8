#pragma once

#include "engine/ui/look.hpp"

// The look of the interface: one palette, one scale of text sizes, one theme for every screen, and styles for
// what the theme's defaults do not cover. A control takes a style with
//
//     row.add<Button>(t("flask_refill")).restyle(theme::accent_button(theme::gold));
namespace qf::theme {

inline constexpr Color panel_bg{0x0e1821}, panel_border{0x5c5040}, recess{0x0c141b};
inline constexpr Color btn_bg{0x1b2b35}, btn_bg_hover{0x294752}, btn_bg_pressed{0x153d42};
inline constexpr Color gold{0xefc58b};       // titles, amounts of gold, main actions
inline constexpr Color ember = gold;         // the caret
inline constexpr Color ember_dim{0xa68154};  // ornaments
inline constexpr Color lumen{0x8cddc7};      // what is chosen or ready
inline constexpr Color focus{0xdbf6e9};
inline constexpr Color pale{0xf1e8d7};   // body text
inline constexpr Color dim{0xaab6be};    // hints, and what is disabled
inline constexpr Color good{0xffd166};   // what a hunter has learned or can have now
inline constexpr Color bad{0xff8a7a};    // what is missing, or gets worse
inline constexpr Color magic{0xcf9dff};  // runes, charges, enchantments
inline constexpr Color steel_edge{0x344550}, shadow_edge{0x070e14};
inline constexpr Color brass_shade{0x695239}, brass_light{0xbc9563};
inline constexpr Color clear{0, 0, 0, 0};

// Text sizes on the canvas.
inline constexpr float size_micro = 8, size_body = 9, size_title = 12;

// Buttons in rows and lists, which a finger must hit.
inline constexpr float button_height = 24;

constexpr Color darkened(Color color, float by) { return color.mixed(Color(0, 0, 0, color.a), by); }
constexpr Color lightened(Color color, float by) { return color.mixed(Color(1, 1, 1, color.a), by); }

// Plates: one with an edge all round, and one with lines above and below only.
ui::Box box(Color fill, Color border, int radius = 2, float margin = 6, float border_width = 1);
ui::Box rail(Color fill, Color edge, float margin, float top, float bottom);
ui::Box chip_box(Color accent, float bg_alpha = 0.14f, float border_width = 1);  // cards, chosen rows, notes

using Style = std::function<void(ui::Look&)>;
Style navigation(float horizontal_margin = 4);  // tabs, filters, choices: down means chosen
Style socket_button(Color accent, bool selected = false, float horizontal_margin = 4);  // gear, bag, skills
Style accent_button(Color accent);  // gold for main actions, lumen to change pages

}
