#pragma once

#include <cstddef>
#include <utility>

namespace qf {

// Counts the memory used on the graphics card. Everything that creates a texture or a buffer stores one
// beside it.
class GpuMemory {
public:
    GpuMemory() = default;
    explicit GpuMemory(std::size_t bytes) : bytes_(bytes) { in_use_ += bytes_; }
    ~GpuMemory() { in_use_ -= bytes_; }
    GpuMemory(GpuMemory&& other) noexcept : bytes_(std::exchange(other.bytes_, 0)) {}
    GpuMemory& operator=(GpuMemory&& other) noexcept {
        std::swap(bytes_, other.bytes_);
        return *this;
    }

    static double in_use_mib() { return static_cast<double>(in_use_) / (1 << 20); }  // of the whole program

private:
    std::size_t bytes_ = 0;
    static inline std::size_t in_use_ = 0;
};

}
