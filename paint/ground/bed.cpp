/*
 * Scatters one centre into each square of a lattice and assigns a pixel to the nearest one. The
 * constructor stores the centres row by row, and at() relies on that order when it computes their
 * index.
 */
#include "paint/ground/bed.hpp"

#include "engine/base/rng.hpp"

namespace qf::paint {

Bed::Bed(const Lay& lay, const Fields& fields) : lay_(lay), fields_(fields), count_(fields.size / lay.pitch) {
    Rng rng(lay.seed);
    for (int y = 0; y < count_; ++y)
        for (int x = 0; x < count_; ++x) {
            float across = rng.range(-lay.variance, lay.variance),
                  down = rng.range(-lay.variance, lay.variance);
            centers_.push_back({lay.separation + (y % 2 ? lay.stagger : 0) + across, lay.separation + down});
        }
}

Bed::Cell Bed::at(int x, int y) const {
    Vec2 point = Vec2(x, y) + Vec2(0.02f * static_cast<float>(fields_.patch.at(x, y) - 128),
                                   0.011f * static_cast<float>(fields_.detail.at(x, y) - 128));
    float nearest = 1e9f, second = 1e9f;
    Cell cell;
    int column = floor_div(x, lay_.pitch), row = floor_div(y, lay_.pitch);
    for (int cy = row - 1; cy <= row + 1; ++cy)
        for (int cx = column - 1; cx <= column + 1; ++cx) {
            // Only the index wraps. The centre below keeps the unwrapped cx and cy, so it lies
            // next to the point even across an edge.
            int number = floor_mod(cy, count_) * count_ + floor_mod(cx, count_);
            const Vec2 center =
                Vec2(cx, cy) * static_cast<float>(lay_.pitch) + centers_[static_cast<std::size_t>(number)];
            Vec2 off = point - center;
            off.y *= lay_.squeeze;
            float distance = glm::dot(off, off);
            if (distance < nearest) {
                second = nearest, nearest = distance;
                cell.facet = off, cell.center = center, cell.number = number;
            } else if (distance < second) {
                second = distance;
            }
        }
    // Zero on a seam. With centres 32 pixels apart and no squeeze it grows by 64 per pixel, so a
    // test for gap < 32 marks half a pixel on either side.
    cell.gap = second - nearest;
    return cell;
}

}
