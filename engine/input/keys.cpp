/*
 * Turns physical keys into names, and finds the key that a shortcut means in the player's layout.
 * Names come from key ranges or a table; an installed layout function overrides them where it
 * returns text. layout_key() then searches for the English key with the same name as the printed
 * one.
 */
#include "engine/input/keys.hpp"

#include <map>

namespace qf {

std::string key_name(Key key) {
    // Relies on the enum's consecutive numbers: c is 6 and a is 4, so 'A' + 2 gives "C".
    if (key >= Key::a && key <= Key::z)
        return std::string(1, static_cast<char>('A' + int(key) - int(Key::a)));
    if (key >= Key::digit_1 && key <= Key::digit_9)
        return std::string(1, static_cast<char>('1' + int(key) - int(Key::digit_1)));
    if (key >= Key::f1 && key <= Key::f12) return "F" + std::to_string(1 + int(key) - int(Key::f1));
    if (key >= Key::pad_1 && key <= Key::pad_9)
        return "Keypad " + std::to_string(1 + int(key) - int(Key::pad_1));
    // The zeros are listed here because they come after the nines in the enum, outside the ranges
    // above.
    static const std::map<Key, const char*> names{
        {Key::digit_0, "0"},
        {Key::enter, "Enter"},
        {Key::escape, "Esc"},
        {Key::backspace, "Backspace"},
        {Key::tab, "Tab"},
        {Key::space, "Space"},
        {Key::minus, "-"},
        {Key::equal, "="},
        {Key::left_bracket, "["},
        {Key::right_bracket, "]"},
        {Key::backslash, "\\"},
        {Key::semicolon, ";"},
        {Key::apostrophe, "'"},
        {Key::back_quote, "`"},
        {Key::comma, ","},
        {Key::period, "."},
        {Key::slash, "/"},
        {Key::caps_lock, "Caps Lock"},
        {Key::insert, "Insert"},
        {Key::home, "Home"},
        {Key::page_up, "Page Up"},
        {Key::delete_, "Delete"},
        {Key::end, "End"},
        {Key::page_down, "Page Down"},
        {Key::right, "Right"},
        {Key::left, "Left"},
        {Key::down, "Down"},
        {Key::up, "Up"},
        {Key::pad_divide, "Keypad /"},
        {Key::pad_multiply, "Keypad *"},
        {Key::pad_subtract, "Keypad -"},
        {Key::pad_add, "Keypad +"},
        {Key::pad_enter, "Keypad Enter"},
        {Key::pad_0, "Keypad 0"},
        {Key::pad_point, "Keypad ."},
        {Key::left_ctrl, "Ctrl"},
        {Key::right_ctrl, "Ctrl"},
        {Key::left_shift, "Shift"},
        {Key::right_shift, "Shift"},
        {Key::left_alt, "Alt"},
        {Key::right_alt, "Alt"},
    };
    auto found = names.find(key);
    // Keys that aren't listed, such as `none` and the gui keys, have an empty name.
    return found != names.end() ? found->second : "";
}

static std::function<std::string(Key)>& keyboard_layout() {
    static std::function<std::string(Key)> text_at;
    return text_at;
}

void set_keyboard_layout(std::function<std::string(Key)> text_at) { keyboard_layout() = std::move(text_at); }

std::string printed_name(Key physical) {
    const std::string sign = keyboard_layout() ? keyboard_layout()(physical) : "";
    return sign.empty() ? key_name(physical) : sign;
}

// If the Q key prints "A", this returns `Key::a`. A key printing "Ç" matches nothing and stays
// itself. The comparison is exact, so the layout function must return letters in upper case.
Key layout_key(Key physical) {
    const std::string name = printed_name(physical);
    // The range contains the number 50, which has no key and thus an empty name; without the test
    // for an empty name, nameless keys would turn into it.
    for (int code = int(Key::a); code <= int(Key::slash); ++code)
        if (!name.empty() && key_name(static_cast<Key>(code)) == name) return static_cast<Key>(code);
    return physical;
}

}
