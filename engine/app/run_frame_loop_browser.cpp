#include "engine/app/run_frame_loop.hpp"

#include <emscripten.h>

namespace qf {

// The browser requests each frame, and does its own work between them.
void run_frame_loop(const std::function<bool()>& show) {
    constexpr int as_the_screen_does = 0;
    constexpr bool never_return = true;
    auto one = [](void* show) {
        if (!(*static_cast<const std::function<bool()>*>(show))()) emscripten_cancel_main_loop();
    };
    emscripten_set_main_loop_arg(one, const_cast<std::function<bool()>*>(&show), as_the_screen_does,
                                 never_return);
}

}
