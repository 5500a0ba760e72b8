#pragma once

#include <functional>

namespace qf {

// Shows one picture after the other until `show` answers false. In a browser it never comes back, though
// whatever its caller holds lives on.
void run_frame_loop(const std::function<bool()>& show);

}
