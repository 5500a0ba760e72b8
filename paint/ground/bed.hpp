#pragma once

#include "paint/ground/fields.hpp"

#include <cstdint>
#include <vector>

namespace qf::paint {

// Irregular cells that fill a surface and repeat with it: stones in a road, plates of crust, cracked mud.
class Bed {
public:
    struct Lay {
        int pitch;      // pixels from one cell to the next
        float squeeze;  // above 1, they are flattened, as seen from above
        std::uint64_t seed;
        float separation, variance;  // of a centre from its corner of the lattice
        float stagger = 0;           // of every other row
    };
    struct Cell {
        float gap = 0;     // grows from a seam inwards, in squared pixels
        Vec2 facet{0, 0};  // relative to the centre
        Vec2 center{0, 0};
        int number = 0;
    };

    Bed(const Lay& lay, const Fields& fields);
    Cell at(int x, int y) const;

private:
    Lay lay_;
    const Fields& fields_;  // bend the seams
    int count_;
    std::vector<Vec2> centers_;
};

}
