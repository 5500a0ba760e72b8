#include "engine/records/binary.hpp"

namespace qf {

void BinaryWriter::count(std::uint64_t value) {
    for (; value >= 128; value >>= 7) byte(static_cast<std::uint8_t>(value | 128));
    byte(static_cast<std::uint8_t>(value));
}

void BinaryWriter::whole(std::int64_t value) {
    auto sign = static_cast<std::uint64_t>(value >> 63);
    count((static_cast<std::uint64_t>(value) << 1) ^ sign);
}

std::uint8_t BinaryReader::byte() {
    std::uint8_t value = 0;
    take(&value, 1);
    return value;
}

std::uint64_t BinaryReader::long_count() {
    std::uint64_t value = 0;
    for (int shift = 0; shift < 64; shift += 7) {
        std::uint8_t next = byte();
        value |= std::uint64_t(next & 127) << shift;
        if (next < 128) return value;
    }
    refuse();
    return 0;
}

// Too many entries are refused before memory is allocated for them. Each takes at least one byte.
std::size_t BinaryReader::entries(std::size_t most, std::size_t entry_size) {
    const std::uint64_t size = count();
    if (size > std::min(most, left_.size()) || size > memory_left_ / entry_size) return refuse(), 0;
    memory_left_ -= size * entry_size;
    return size;
}

std::int64_t BinaryReader::whole() {
    std::uint64_t value = count();
    return static_cast<std::int64_t>((value >> 1) ^ (~(value & 1) + 1));
}

bool BinaryReader::take(void* data, std::size_t size) {
    if (left_.size() < size) {
        std::memset(data, 0, size);
        refuse();
        return false;
    }
    std::memcpy(data, left_.data(), size);
    left_.remove_prefix(size);
    return true;
}

}
