/*
 * Reads the real clocks unless a Frozen object exists, which replaces both by one settable time.
 */
#include "engine/base/clock.hpp"

#include <atomic>
#include <chrono>

namespace qf::clock {

namespace {

using Steady = std::chrono::steady_clock;
const Steady::time_point start = Steady::now();

std::atomic<bool> frozen = false;
std::atomic<double> frozen_seconds = 0;
std::atomic<std::int64_t> frozen_unix_start = 0;

}

double seconds() {
    if (frozen) return frozen_seconds;
    return std::chrono::duration<double>(Steady::now() - start).count();
}

std::int64_t unix_seconds() {
    if (frozen) return frozen_unix_start + static_cast<std::int64_t>(frozen_seconds);
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::seconds>(now).count();
}

Frozen::Frozen(double seconds, std::int64_t unix_seconds) {
    frozen_seconds = seconds;
    // The date at second 0, so that both clocks advance together: Frozen(10, 1000) stores 990, and
    // after advance(5) the date is 1005.
    frozen_unix_start = unix_seconds - static_cast<std::int64_t>(seconds);
    // Set last, so that other threads never see frozen time before its values are there.
    frozen = true;
}

Frozen::~Frozen() { frozen = false; }

void Frozen::advance(double seconds) { frozen_seconds = frozen_seconds + seconds; }

}
