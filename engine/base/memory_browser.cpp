#include "engine/base/memory.hpp"

namespace qf {

double memory_in_use_mib() {
    constexpr double pages_to_mib = 1.0 / 16;
    return static_cast<double>(__builtin_wasm_memory_size(0)) * pages_to_mib;
}

void return_freed_memory() {}  // a page can't return memory

}
