#pragma once

#include <cstdint>

// Real time. The game's rules count fixed steps instead; this is for everything that must follow real time.
namespace qf::clock {

double seconds();             // since the program started; never decreases
std::int64_t unix_seconds();  // for dates in files

// Lets a test set the time, until this object is destroyed.
class Frozen {
public:
    explicit Frozen(double seconds = 0, std::int64_t unix_seconds = 1'700'000'000);
    ~Frozen();
    Frozen(const Frozen&) = delete;
    Frozen& operator=(const Frozen&) = delete;
    void advance(double seconds);
};

}
