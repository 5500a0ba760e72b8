#pragma once

#include "engine/base/geometry.hpp"

#include <array>

// All soldiers of the guild's battle are in one picture, so that thousands of them are drawn with one call.
// Each army has a row for each figure, with a cell for each pose. The painter and the battlefield both use
// these rows.
namespace qf::army_sheet {

enum class Figure { spearman, swordsman, archer, rider, beast, banner };
// Banners use these as the phases of their waving.
enum Pose { stands, walks, treads, draws, strikes, cheers, jumps, lies };
constexpr int pose_count = 8;

constexpr int density = 2;  // pixels for each logical pixel, in each direction
constexpr int cell_width = 32;
constexpr std::array<int, 6> heights{26, 26, 26, 30, 14, 40};
constexpr int army_height = 162;
constexpr int ground = 3;  // the rows of a cell below the feet

struct Cell {
    Vec2i corner, size, foot;  // the place of the feet, relative to the corner
};

constexpr Cell cell(bool ours, Figure figure, int pose) {
    int top = ours ? 0 : army_height;
    for (int row = 0; row < static_cast<int>(figure); ++row) top += heights[static_cast<std::size_t>(row)];
    const int height = heights[static_cast<std::size_t>(figure)];
    const int foot = figure < Figure::banner ? cell_width / 2 : 3;  // cloth flies to the right of its pole
    return {{pose * cell_width, top}, {cell_width, height}, {foot, height - ground}};
}

constexpr Vec2i size{cell_width * pose_count, 2 * army_height};
static_assert(cell(false, Figure::banner, 0).corner.y + heights.back() == size.y);

}
