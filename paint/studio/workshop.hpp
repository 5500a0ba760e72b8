#pragma once

#include "paint/toolbox/subject.hpp"

namespace qf::paint {

// Returns the cache key of each order, made of everything that decides its look. Equal keys mean equal
// pictures.
std::vector<std::string> keys_of(const Subject& subject, std::span<const Order> orders);

struct Painted {
    std::vector<Picture> pictures;  // in the order of the orders
    int fresh = 0;                  // how many were not in the cache
};

// Loads the cached pictures, and paints the others on all cores.
Painted painted(std::span<const Order> orders, std::span<const std::string> keys);

}
