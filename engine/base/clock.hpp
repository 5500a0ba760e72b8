#pragma once

#include <cstdint>

// Real time. Rules count fixed steps instead; this is for what must go on by the clock on the wall.
namespace qf::clock {

double seconds();             // since the program started; never goes back
std::int64_t unix_seconds();  // what is written into files

// Lets a test decide what time it is, until it goes.
class Frozen {
public:
    explicit Frozen(double seconds = 0, std::int64_t unix_seconds = 1'700'000'000);
    ~Frozen();
    Frozen(const Frozen&) = delete;
    Frozen& operator=(const Frozen&) = delete;
    void advance(double seconds);
};

}
