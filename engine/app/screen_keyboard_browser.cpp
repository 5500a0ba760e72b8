/*
 * Leaves showing and hiding the keyboard to the page's `wantsText`.
 */
#include "engine/app/screen_keyboard.hpp"

#include <emscripten.h>

EM_JS(void, page_wants_text, (bool wanted), { Module.wantsText(wanted); })

namespace qf {

void show_screen_keyboard(bool shown) { page_wants_text(shown); }

}
