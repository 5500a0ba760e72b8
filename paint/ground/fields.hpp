#pragma once

#include "game/content/ground_art.hpp"

#include <vector>

namespace qf::paint {

// Smooth noise of two sizes over a surface, from 0 to 255. It repeats with the surface.
class Field {
public:
    Field(int seed, float frequency, int size);                  // frequency: hills per pixel
    int at(int x, int y) const { return values_[index(x, y)]; }  // any place: it repeats endlessly

private:
    std::size_t index(int x, int y) const {
        return static_cast<std::size_t>(floor_mod(y, size_) * size_ + floor_mod(x, size_));
    }
    int size_;
    std::vector<int> values_;
};

// Three fields that a whole surface shares, so that a worn place in one material continues in the next.
struct Fields {
    explicit Fields(int size)
        : size(size), sweep(519, 0.041f, size), patch(243, 0.093f, size), detail(971, 0.27f, size) {}
    int size;
    Field sweep, patch, detail;
};
const Fields& fields();  // for the open ground's surfaces

}
