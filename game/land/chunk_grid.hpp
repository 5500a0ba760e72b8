#pragma once

#include "game/land/chunk.hpp"

#include <memory>

namespace qf {

// Finds a loaded chunk by its key quickly: every body asks for the ground below it many times in each step.
class ChunkGrid {
public:
    Chunk* find(Vec2i key) const {
        for (std::size_t slot = first_slot(key);; slot = (slot + 1) & (slots_.size() - 1)) {
            const Slot& here = slots_[slot];
            if (!here.chunk || here.key == key) return here.chunk;
        }
    }
    void add(std::unique_ptr<Chunk> chunk);
    std::unique_ptr<Chunk> remove(Vec2i key);
    // In the order in which they were added.
    const std::vector<std::unique_ptr<Chunk>>& all() const { return chunks_; }

private:
    struct Slot {
        Vec2i key{0, 0};
        Chunk* chunk = nullptr;
    };
    std::size_t first_slot(Vec2i key) const {
        return (static_cast<std::size_t>(key.x) + static_cast<std::size_t>(key.y) * 17) & (slots_.size() - 1);
    }
    void fill_slots();

    std::vector<std::unique_ptr<Chunk>> chunks_;
    std::vector<Slot> slots_ = std::vector<Slot>(256);  // a power of two, never more than half full
};

}
