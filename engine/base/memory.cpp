#include "engine/base/memory.hpp"

#include <malloc.h>
#include <unistd.h>

#include <fstream>

namespace qf {

double memory_in_use_mib() {
    std::ifstream statm("/proc/self/statm");
    double whole = 0, resident = 0, of_files = 0;
    statm >> whole >> resident >> of_files;
    return (resident - of_files) * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

void return_freed_memory() {
    constexpr int large = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, large);
}

}
