#pragma once

#include <cstddef>
#include <functional>

namespace qf {

// Does work(0), work(1)... up to `count`, on so many threads at once, and comes back when all is done. Each
// piece must be one that needs no other.
void parallel_for(std::size_t count, int threads, const std::function<void(std::size_t)>& work);

}
