#pragma once

#include <cstddef>
#include <functional>

namespace qf {

// Calls work(0), work(1) ... work(count - 1) on that many threads, and returns when all calls are done. They
// must be independent of each other.
void parallel_for(std::size_t count, int threads, const std::function<void(std::size_t)>& work);

}
