#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace qf {

// A physical key, independent of the player's keyboard layout. The numbers are those of the USB standard, and
// are saved in key-binding files.
// clang-format off
enum class Key : std::uint16_t {
    none = 0,
    a = 4, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, u, v, w, x, y, z,
    digit_1 = 30, digit_2, digit_3, digit_4, digit_5, digit_6, digit_7, digit_8, digit_9, digit_0,
    enter = 40, escape, backspace, tab, space,
    minus, equal, left_bracket, right_bracket, backslash,
    semicolon = 51, apostrophe, back_quote, comma, period, slash, caps_lock,
    f1 = 58, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11, f12,
    insert = 73, home, page_up, delete_, end, page_down, right, left, down, up,
    pad_divide = 84, pad_multiply, pad_subtract, pad_add, pad_enter,
    pad_1, pad_2, pad_3, pad_4, pad_5, pad_6, pad_7, pad_8, pad_9, pad_0, pad_point,
    left_ctrl = 224, left_shift, left_alt, left_gui, right_ctrl, right_shift, right_alt, right_gui,
};
// clang-format on

enum class MouseButton : std::uint8_t { none, left, middle, right };

enum class PadButton : std::uint8_t {
    a,
    b,
    x,
    y,
    back,
    guide,
    start,
    left_stick,
    right_stick,
    left_shoulder,
    right_shoulder,
    up,
    down,
    left,
    right
};

enum class PadAxis : std::uint8_t { left_x, left_y, right_x, right_y, left_trigger, right_trigger };

// The name of this key in an English layout: "Q", "F12", "Space".
std::string key_name(Key key);

// What is printed on a physical key in the player's layout: "A" on a French Q, "Ç" on a Brazilian semicolon.
std::string printed_name(Key physical);
Key layout_key(Key physical);  // the key of that name, for shortcuts; `physical` itself if there is none

// `text_at` returns the character of a physical key, or "" if key_name() is right.
void set_keyboard_layout(std::function<std::string(Key)> text_at);

}
