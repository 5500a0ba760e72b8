#pragma once

#include "game/content/ground_art.hpp"

#include <vector>

namespace qf::paint {

// Soft hills of two sizes over a surface, spread over 0 to 255. They repeat with it.
class Field {
public:
    Field(int seed, float frequency, int size);                  // frequency: hills to a pixel
    int at(int x, int y) const { return values_[index(x, y)]; }  // any place: it goes on forever

private:
    std::size_t index(int x, int y) const {
        return static_cast<std::size_t>(floor_mod(y, size_) * size_ + floor_mod(x, size_));
    }
    int size_;
    std::vector<int> values_;
};

// Three that a whole surface shares, so that what wears one of its materials down shows in the next.
struct Fields {
    explicit Fields(int size)
        : size(size), sweep(519, 0.041f, size), patch(243, 0.093f, size), detail(971, 0.27f, size) {}
    int size;
    Field sweep, patch, detail;
};
const Fields& fields();  // of the open ground's surfaces

}
