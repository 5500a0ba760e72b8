#include "engine/app/full_screen.hpp"

#include <emscripten.h>

// SDL would wait for another key press or click before asking for full screen; the one that led here is
// enough.
// clang-format off
EM_JS(bool, page_may_fill_screen, (), { return !!document.fullscreenEnabled; })
EM_JS(bool, page_is_full_screen, (), { return !!document.fullscreenElement; })

// Escape closes panels, so full screen ends only when it is held down, in browsers that support this.
EM_JS(void, page_full_screen, (bool on), {
    const page = document.documentElement;
    if (!on && document.fullscreenElement) document.exitFullscreen();
    if (!on || !document.fullscreenEnabled) return;
    const keep_escape = () => navigator.keyboard && navigator.keyboard.lock && navigator.keyboard.lock(["Escape"]);
    page.requestFullscreen().then(keep_escape).catch(() => {});  // if refused, it stays a window
})
// clang-format on

namespace qf::full_screen {

bool is_possible() { return page_may_fill_screen(); }
bool is_on(SDL_Window*) { return page_is_full_screen(); }
void set(SDL_Window*, bool on) { page_full_screen(on); }

}
