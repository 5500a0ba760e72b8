#include "view/world/dungeon_walls.hpp"

#include "game/content/tiles.hpp"

namespace qf {

namespace {

using Stones = std::array<Color, 4>;

Stones stones_of(const DungeonLayout& layout) {
    if (layout.site() == DungeonLayout::cave)
        return {Color(0x819ca8), Color(0x657e91), Color(0x7895a7), Color(0x94a6af)};
    if (layout.site() == DungeonLayout::tower)
        return {Color(0xa0aaba), Color(0x737e9a), Color(0x8b99ac), Color(0xacabb2)};
    return {Color(0xa89db7), Color(0x7c728f), Color(0x8f85a1), Color(0x97849c)};
}

// A wall that looks one way, from its first tile on.
struct Run {
    Vec2i first, toward;  // the floor that it looks at
    int tiles;

    bool lies_across() const { return toward.y != 0; }
    Vec2 along(float way) const { return lies_across() ? Vec2(way, 0) : Vec2(0, way); }
    float length() const { return static_cast<float>(tiles * tile_size); }
    Vec2 edge() const { return tile_corner(first + glm::max(toward, 0)); }  // where wall and floor meet
};

// Darkest at the wall, and narrower at both ends.
void shade(Canvas& canvas, const Run& run) {
    constexpr Color dark{0.055f, 0.038f, 0.08f, 0.72f};
    Vec2 into = Vec2(run.toward) * (run.toward.y > 0 ? 28.0f : 18.0f), from = run.edge();
    float taper = std::min(12.0f, run.length() / 2);
    Color clear = dark.with_alpha(0);
    std::array<Vertex, 4> corners{{{from, dark},
                                   {from + run.along(run.length()), dark},
                                   {from + run.along(run.length() - taper) + into, clear},
                                   {from + run.along(taper) + into, clear}}};
    constexpr std::array<std::uint16_t, 6> two_triangles{0, 1, 2, 0, 2, 3};
    canvas.triangles(corners, two_triangles);
}

void lay_bay(Mason& mason, const Run& run, Vec2 from, float width, float deep, int phase, Color stone) {
    float start = static_cast<float>(7 * phase % 24);
    for (float at = 0; at < width;) {
        float length = std::min(Mason::wall_piece - start, width - at);
        Vec2 size = run.lies_across() ? Vec2(length, deep) : Vec2(deep, length);
        mason.part(run.lies_across() ? "crypt_wall_h" : "crypt_wall_v", {run.along(start), size},
                   from + run.along(at), stone);
        at += length;
        start = 0;
    }
}

// Bays of several widths and stones, with a pier between each two.
void lay(Mason& mason, const Run& run, const Stones& stones) {
    constexpr std::array bay_widths{56.0f, 88.0f, 72.0f, 104.0f};
    constexpr float wall = Mason::wall_thickness, parapet = 11;
    bool near = run.toward.y < 0;  // its face is turned away from us
    Vec2 corner = run.edge() - glm::max(Vec2(run.toward), 0.0f) * wall - Vec2(0, near ? 3 : 0);
    int phase = floor_mod(run.first.x + run.first.y, 4);
    float width = 0;
    for (float start = 0; start < run.length(); start += width, ++phase) {
        auto kind = static_cast<std::size_t>(phase % 4);
        width = std::min(run.length() - start, bay_widths[kind]);
        Color stone = near ? stones[kind].mixed(Color(0, 0, 0), 0.18f) : stones[kind];
        lay_bay(mason, run, corner + run.along(start), width, near ? parapet : wall, phase, stone);
        if (start == 0 || near || run.length() - start <= 20) continue;
        Vec2 pier = run.edge() + run.along(start);
        run.lies_across() ? mason.column(pier + Vec2(0, 5), stone, true)
                          : mason.piece("crypt_plinth", pier - Vec2(13, 9), stone);
    }
}

}

void raise_walls(Canvas& canvas, Mason& mason, const DungeonLayout& layout) {
    const TileRect& bounds = layout.bounds();
    const Stones stones = stones_of(layout);
    for (Vec2i toward : {Vec2i{0, 1}, Vec2i{0, -1}, Vec2i{1, 0}, Vec2i{-1, 0}}) {
        Vec2i next = toward.y != 0 ? Vec2i{1, 0} : Vec2i{0, 1};
        auto is_edge = [&](Vec2i tile) { return !layout.has_floor(tile) && layout.has_floor(tile + toward); };
        for (int y = bounds.y; y < bounds.bottom(); ++y)
            for (int x = bounds.x; x < bounds.right(); ++x) {
                Run run{{x, y}, toward, 0};
                if (is_edge(run.first - next)) continue;
                while (is_edge(run.first + next * run.tiles)) ++run.tiles;
                if (run.tiles == 0) continue;
                shade(canvas, run);
                lay(mason, run, stones);
            }
    }
}

}
