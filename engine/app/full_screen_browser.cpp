#include "engine/app/full_screen.hpp"

#include <emscripten.h>

// SDL would wait for another key or click before it asks; the one that led here is enough.
// clang-format off
EM_JS(bool, page_is_full_screen, (), { return !!document.fullscreenElement; })

// Escape closes panels, so where the browser allows it, only holding it leaves full screen.
EM_JS(void, page_full_screen, (bool on), {
    const page = document.documentElement;
    if (!on && document.fullscreenElement) document.exitFullscreen();
    if (!on || !page.requestFullscreen) return;
    const keep_escape = () => navigator.keyboard && navigator.keyboard.lock && navigator.keyboard.lock(["Escape"]);
    page.requestFullscreen().then(keep_escape).catch(() => {});  // it stays a window then
})
// clang-format on

namespace qf::full_screen {

bool is_on(SDL_Window*) { return page_is_full_screen(); }
void set(SDL_Window*, bool on) { page_full_screen(on); }

}
