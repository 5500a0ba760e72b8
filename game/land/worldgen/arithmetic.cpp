#include "game/land/worldgen/arithmetic.hpp"

namespace qf::worldgen {

namespace {

// Most calls ask for neighbouring tiles, so each salt stays in one square of its lattice for a while. The
// hashes of a square are cached until another square needs the slot.
template <class Square>
const Square& square_at(std::uint32_t salt, Vec2i at, int size) {
    static constinit thread_local std::array<Square, 512> lately;
    std::uint32_t place = salt ^ static_cast<std::uint32_t>(at.x) ^ (static_cast<std::uint32_t>(at.y) * 31);
    Square& square = lately[place % lately.size()];
    if (square.salt != salt || square.at != at || square.size != size) square = Square(salt, at, size);
    return square;
}

struct Slopes {  // gradients of the noise at the square's corners
    std::uint32_t salt = 0;
    Vec2i at{0, 0};
    int size = 0;  // 0: not filled yet
    std::array<Vec2i, 4> slopes{};

    constexpr Slopes() = default;
    Slopes(std::uint32_t salt, Vec2i at, int size) : salt(salt), at(at), size(size) {
        for (int i = 0; i < 4; ++i)
            slopes[static_cast<std::size_t>(i)] = compass[hash(salt, at.x + (i & 1), at.y + (i >> 1)) >> 28];
    }
};

struct Scatter {  // the points in the square and in the eight around it
    std::uint32_t salt = 0;
    Vec2i at{0, 0};
    int size = 0;
    std::array<Cell::Point, 9> points{};

    constexpr Scatter() = default;
    Scatter(std::uint32_t salt, Vec2i at, int size) : salt(salt), at(at), size(size) {
        std::size_t nth = 0;
        for (int j = at.y - 1; j <= at.y + 1; ++j)
            for (int i = at.x - 1; i <= at.x + 1; ++i) {
                std::uint32_t h = hash(salt, i, j);
                Vec2i off{static_cast<int>((h & 0xffff) * (size * 3 / 4) >> 16),
                          static_cast<int>((h >> 16) * (size * 3 / 4) >> 16)};
                points[nth++] = {Vec2i{i, j} * size + size / 8 + off, h};
            }
    }
};

}

int noise(std::uint32_t salt, int x, int y, int scale) {
    const Slopes& square = square_at<Slopes>(salt, {x >> scale, y >> scale}, 1);
    int mask = (1 << scale) - 1, fx = ((x & mask) << 10) >> scale, fy = ((y & mask) << 10) >> scale;
    auto corner = [&](int dx, int dy) {
        Vec2i slope = square.slopes[static_cast<std::size_t>(dy * 2 + dx)];
        return (slope.x * (fx - (dx << 10)) + slope.y * (fy - (dy << 10))) >> 10;
    };
    auto ease = [](int t) { return ((t * t >> 10) * (3072 - 2 * t)) >> 10; };
    auto blend = [](int from, int to, int share) { return from + (((to - from) * share) >> 10); };
    int u = ease(fx), v = ease(fy);
    return blend(blend(corner(0, 0), corner(1, 0), u), blend(corner(0, 1), corner(1, 1), u), v) * 3 / 2;
}

int turned_noise(std::uint32_t salt, Vec2i at, int scale) {
    int x = at.x + static_cast<int>(salt & 0x7fff), y = at.y + static_cast<int>(salt >> 16 & 0x7fff);
    return noise(salt, (x * 887 - y * 512) >> 10, (x * 512 + y * 887) >> 10, scale);
}

Cell cell_at(std::uint32_t salt, Vec2i tile, int size) {
    const Scatter& square =
        square_at<Scatter>(salt, {floor_div(tile.x, size), floor_div(tile.y, size)}, size);
    // Which points are nearest is unpredictable, so they are ranked without branches: a rank is a point's
    // distance, with its index in the last four bits.
    int best = 1 << 30, second = 1 << 30;
    for (int nth = 0; nth < 9; ++nth) {
        const Vec2i way = square.points[static_cast<std::size_t>(nth)].at - tile;
        const int rank = (way.x * way.x + way.y * way.y) * 16 + nth;
        second = std::min(second, std::max(best, rank));
        best = std::min(best, rank);
    }
    auto seen = [&](int rank) {
        const Cell::Point& point = square.points[static_cast<std::size_t>(rank % 16)];
        return Cell::Point{point.at - tile, point.id};
    };
    return {seen(best), seen(second)};
}

int Cell::along() const {
    const Vec2i a = nearest_.at, b = next_.at, across = b - a;
    const int cross = std::abs((a.x + b.x) * across.y - (a.y + b.y) * across.x);
    return 8 * cross / std::max(1, root(distance2(a, b)));
}

}
