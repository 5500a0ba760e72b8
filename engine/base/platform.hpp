#pragma once

namespace qf {

// The game also runs in browsers: in a single thread, without other processes, in a window that belongs to
// the page. Where that needs different code, X_browser.cpp replaces X.cpp.
#ifdef __EMSCRIPTEN__
inline constexpr bool in_browser = true;
#else
inline constexpr bool in_browser = false;
#endif

}
