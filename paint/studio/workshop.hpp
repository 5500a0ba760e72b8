#pragma once

#include "paint/toolbox/subject.hpp"

namespace qf::paint {

// Names each order by what decides its look; equal keys are equal pictures.
std::vector<std::string> keys_of(const Subject& subject, std::span<const Order> orders);

struct Painted {
    std::vector<Picture> pictures;  // in the order of the orders
    int fresh = 0;                  // how many were not in the cache
};

// Fetches what was painted before and paints the rest on all cores.
Painted painted(std::span<const Order> orders, std::span<const std::string> keys);

}
