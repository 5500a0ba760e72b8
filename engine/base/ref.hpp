#pragma once

#include <cstdint>

namespace qf {

// Refers to an object that may no longer exist when it is looked up: its slot, and the id expected there. The
// owner of the objects looks them up; no other code stores their addresses.
template <class T>
struct Ref {
    std::uint32_t slot = 0;
    std::uint64_t id = 0;  // ids start at 1 and are never reused

    explicit operator bool() const { return id != 0; }
    bool operator==(const Ref&) const = default;
};

}
