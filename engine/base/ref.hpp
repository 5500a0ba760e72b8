#pragma once

#include <cstdint>

namespace qf {

// Names a thing that may be gone by the time it is looked for: the slot where it lived and the id expected
// there. Whoever owns the things finds them; nobody else keeps their address.
template <class T>
struct Ref {
    std::uint32_t slot = 0;
    std::uint64_t id = 0;  // ids are counted from 1 and never repeat

    explicit operator bool() const { return id != 0; }
    bool operator==(const Ref&) const = default;
};

}
