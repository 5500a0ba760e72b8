/*
 * Blocks the caller, running `show` until it returns false.
 */
#include "engine/app/run_frame_loop.hpp"

namespace qf {

void run_frame_loop(const std::function<bool()>& show) {
    while (show()) {
    }
}

}
