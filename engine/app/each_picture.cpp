/*
 * Calls `show` at least once, and again until it returns false.
 */
#include "engine/app/each_picture.hpp"

namespace qf {

void each_picture(const std::function<bool()>& show) {
    while (show()) {
    }
}

}
