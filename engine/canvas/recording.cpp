/*
 * Collects drawing calls as corners, indices and pieces, then puts them into drawing order. Each
 * piece is a range of `indices_` with an order and a batch. sorted() sorts the pieces and copies
 * their indices into one list, where neighbours with the same batch form a run. It also reorders
 * `pieces_`, while extend() expects the newest piece at the end, so clear() must come before new
 * calls are recorded. The result is reused and holds until the next sorted().
 */
#include "engine/canvas/recording.hpp"

#include <algorithm>

namespace qf {

namespace {

// Clamps first, because converting a float outside the range of the integer type is undefined.
std::uint16_t saturated(float value) { return static_cast<std::uint16_t>(std::clamp(value, 0.0f, 65535.0f)); }

}

// 1.0 becomes 8191.875 + 0.5, stored as 8192. Negative values become 0, and 8 or more becomes
// 65535.
std::array<std::uint16_t, 4> packed(Color color) {
    constexpr float one = 65535.0f / 8;
    return {saturated(color.r * one + 0.5f), saturated(color.g * one + 0.5f), saturated(color.b * one + 0.5f),
            saturated(color.a * one + 0.5f)};
}

// 100.5 pixels become 804. Finer fractions are cut off, and the largest value is 8191.875 pixels.
std::array<std::uint16_t, 4> packed(Rect region) {
    return {saturated(region.pos.x * 8), saturated(region.pos.y * 8), saturated(region.size.x * 8),
            saturated(region.size.y * 8)};
}

void Recording::clear() {
    corners_.clear();
    indices_.clear();
    pieces_.clear();
    // Batch 0 always exists: the canvas's own shader, without texture, clip or mesh.
    batches_.assign(1, {});
    view = {};
    lights.clear();
}

// Consecutive calls with equal order and batch are merged, so interfaces need almost no sorting.
void Recording::extend(std::uint64_t order, std::uint32_t batch, std::uint32_t indices) {
    if (!pieces_.empty() && pieces_.back().order == order && pieces_.back().batch == batch) {
        pieces_.back().count += indices;
        return;
    }
    pieces_.push_back({order, static_cast<std::uint32_t>(pieces_.size()), batch,
                       static_cast<std::uint32_t>(indices_.size()), indices});
}

void Recording::quad(std::uint64_t order, std::uint32_t batch, const std::array<PackedVertex, 4>& corners) {
    // Must come before the indices are added, since a new piece starts at the current end of
    // `indices_`. The same holds in triangles().
    extend(order, batch, 6);
    const auto indices = quad_indices(static_cast<std::uint32_t>(corners_.size()));
    indices_.insert(indices_.end(), indices.begin(), indices.end());
    corners_.insert(corners_.end(), corners.begin(), corners.end());
}

void Recording::triangles(std::uint64_t order, std::uint32_t batch, std::span<const PackedVertex> corners,
                          std::span<const std::uint32_t> indices) {
    extend(order, batch, static_cast<std::uint32_t>(indices.size()));
    auto first = static_cast<std::uint32_t>(corners_.size());
    // The given indices count from the caller's first corner, so they are shifted to where these
    // corners will be stored.
    for (std::uint32_t index : indices) indices_.push_back(first + index);
    corners_.insert(corners_.end(), corners.begin(), corners.end());
}

// Adds a new batch even if an equal one exists. Two such calls in a row thus have different batch
// numbers and stay separate runs, each with no indices.
void Recording::alone(std::uint64_t order, const Batch& batch) {
    batches_.push_back(batch);
    pieces_.push_back({order, static_cast<std::uint32_t>(pieces_.size()),
                       static_cast<std::uint32_t>(batches_.size() - 1),
                       static_cast<std::uint32_t>(indices_.size()), 0});
}

std::uint32_t Recording::batch_like(const Batch& batch) {
    // Searches from the newest, as recent batches are the likeliest to match.
    for (std::size_t i = batches_.size(); i-- > 0;)
        if (batches_[i] == batch) return static_cast<std::uint32_t>(i);
    batches_.push_back(batch);
    return static_cast<std::uint32_t>(batches_.size() - 1);
}

const Recording::Sorted& Recording::sorted() {
    auto before = [](const Piece& a, const Piece& b) {
        // The number keeps calls of equal order in the sequence in which they were made, which
        // std::sort alone doesn't promise.
        return a.order != b.order ? a.order < b.order : a.number < b.number;
    };
    if (!std::is_sorted(pieces_.begin(), pieces_.end(), before))
        std::sort(pieces_.begin(), pieces_.end(), before);

    sorted_.indices.clear();
    sorted_.runs.clear();
    for (const Piece& piece : pieces_) {
        // Pieces with orders 2, 1, 2 and batches 0, 3, 0 become two runs: one for batch 3, then
        // one for both pieces of batch 0.
        if (sorted_.runs.empty() || sorted_.runs.back().batch != piece.batch)
            sorted_.runs.push_back({piece.batch, static_cast<std::uint32_t>(sorted_.indices.size()), 0});
        sorted_.runs.back().count += piece.count;
        sorted_.indices.insert(sorted_.indices.end(), indices_.begin() + piece.first,
                               indices_.begin() + piece.first + piece.count);
    }
    return sorted_;
}

}
