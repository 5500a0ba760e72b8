#pragma once

#include <functional>

namespace qf {

// Calls `show` for each frame until it returns false. In a browser this function never returns, but the
// caller's variables stay alive.
void run_frame_loop(const std::function<bool()>& show);

}
