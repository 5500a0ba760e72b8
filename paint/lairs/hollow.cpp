#include "paint/lairs/hollow.hpp"

#include "paint/toolbox/noise.hpp"

#include <algorithm>

namespace qf::paint {

namespace {

// Interpolates between the middles of tiles, so that steps become slopes.
float share_of_floor(const DungeonLayout& layout, Vec2 place) {
    const Vec2 tile = place / static_cast<float>(tile_size) - 0.5f, low = glm::floor(tile), part = tile - low;
    auto floor = [&](int x, int y) { return layout.has_floor(Vec2i(low) + Vec2i(x, y)) ? 1.0f : 0.0f; };
    return std::lerp(std::lerp(floor(0, 0), floor(1, 0), part.x), std::lerp(floor(0, 1), floor(1, 1), part.x),
                     part.y);
}

}

Hollow::Hollow(const DungeonLayout& layout, const Rect& area, float wall, float rough)
    : width_(static_cast<int>(area.size.x) + 2 * beside),
      height_(static_cast<int>(area.size.y + wall) + 2 * beside),
      spots_(static_cast<std::size_t>(width_ * height_)) {
    for (int y = -beside; y < height_ - beside; ++y)
        for (int x = -beside; x < width_ - beside; ++x) {
            const Vec2 place = area.pos + Vec2(x, y) + 0.5f;
            const float strays =
                rough / static_cast<float>(tile_size) *
                (0.7f * noise(place.x / 23, place.y / 23, 41) + 0.3f * noise(place.x / 7, place.y / 7, 42));
            at(x, y).is_floor = share_of_floor(layout, place) + strays > 0.5f;
        }
    raise_walls(static_cast<int>(wall));
    measure_edges();
}

Hollow::Spot& Hollow::at(int x, int y) {
    const int column = std::clamp(x + beside, 0, width_ - 1), row = std::clamp(y + beside, 0, height_ - 1);
    return spots_[static_cast<std::size_t>(row * width_ + column)];
}

void Hollow::raise_walls(int wall) {
    for (int x = -beside; x < width_ - beside; ++x) {
        int foot = 1 << 20;
        for (int y = height_ - beside - 1; y >= -beside; --y) {
            if (at(x, y).is_floor)
                foot = y;
            else if (foot - y <= wall)
                at(x, y).up = static_cast<float>(foot - y);
        }
        float from_wall = 1e3f;
        for (int y = -beside; y < height_ - beside; ++y) {
            from_wall = at(x, y).is_floor ? from_wall + 1 : 0;
            at(x, y).from_wall = from_wall;
        }
    }
}

// Two passes over everything, each from another corner, come close enough to the true distance.
void Hollow::measure_edges() {
    auto is_rock = [this](int x, int y) { return !at(x, y).is_floor && at(x, y).up <= 0; };
    auto pass = [&](int x, int y, int back) {
        Spot& here = at(x, y);
        for (const auto& [step, length] :
             {std::pair(Vec2i(back, 0), 1.0f), std::pair(Vec2i(0, back), 1.0f),
              std::pair(Vec2i(back, back), 1.41f), std::pair(Vec2i(-back, back), 1.41f)}) {
            const Vec2i next = Vec2i(x, y) + step;
            const bool same =
                at(next.x, next.y).is_floor == here.is_floor && is_rock(next.x, next.y) == is_rock(x, y);
            here.from_edge = std::min(here.from_edge, same ? at(next.x, next.y).from_edge + length : length);
        }
    };
    for (int y = -beside; y < height_ - beside; ++y)
        for (int x = -beside; x < width_ - beside; ++x) pass(x, y, -1);
    for (int y = height_ - beside - 1; y >= -beside; --y)
        for (int x = width_ - beside - 1; x >= -beside; --x) pass(x, y, 1);
}

}
