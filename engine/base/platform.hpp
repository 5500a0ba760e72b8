#pragma once

namespace qf {

// The game also runs in a browser: as one thread, beside no other program, in a window that belongs to the
// page. What needs other code there has a source of its own: X_browser.cpp takes the place of X.cpp.
#ifdef __EMSCRIPTEN__
inline constexpr bool in_browser = true;
#else
inline constexpr bool in_browser = false;
#endif

}
