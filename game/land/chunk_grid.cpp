#include "game/land/chunk_grid.hpp"

namespace qf {

void ChunkGrid::add(std::unique_ptr<Chunk> chunk) {
    chunks_.push_back(std::move(chunk));
    fill_slots();
}

std::unique_ptr<Chunk> ChunkGrid::remove(Vec2i key) {
    auto found =
        std::find_if(chunks_.begin(), chunks_.end(), [&](const auto& chunk) { return chunk->key == key; });
    if (found == chunks_.end()) return nullptr;
    std::unique_ptr<Chunk> removed = std::move(*found);
    chunks_.erase(found);
    fill_slots();
    return removed;
}

void ChunkGrid::fill_slots() {
    std::size_t size = slots_.size();
    while (size < chunks_.size() * 2) size *= 2;
    slots_.assign(size, {});
    for (const auto& chunk : chunks_) {
        std::size_t slot = first_slot(chunk->key);
        while (slots_[slot].chunk) slot = (slot + 1) & (size - 1);
        slots_[slot] = {chunk->key, chunk.get()};
    }
}

}
