#pragma once

namespace qf {

// On systems without keys a keyboard lies on the screen while the player types.
void show_screen_keyboard(bool shown);

}
