#pragma once

#include "engine/records/fields.hpp"
#include "game/career/grid_key.hpp"

#include <span>
#include <string_view>
#include <vector>

// What spells leave on the ground for a while: water, fire, ice. It is stored in squares of 8 pixels.
namespace qf {

class Stage;

constexpr int surface_cell = 8;
inline GridKey surface_cell_at(Vec2 place) {
    return Vec2i(glm::floor(place / static_cast<float>(surface_cell)));
}
inline Vec2 surface_center(Vec2i cell) { return (Vec2(cell) + 0.5f) * static_cast<float>(surface_cell); }

// Peers send these by number. Fire doesn't spread over ash.
WORDS(SurfaceKind, ash, wet, flame, rock, frost);

struct Surface {
    Vec2 at{0, 0};  // the centre of its square
    SurfaceKind kind = SurfaceKind::wet;
    float strength = 0;  // 1 to 0, as it fades
    static void fields(auto& field, auto& surface) {
        field("at", surface.at, in_steps(surface_cell / 2));
        field("kind", surface.kind);
    }
};

struct Vortex {
    Vec2 at{0, 0};
    float radius = 0, strength = 0;
    bool fire = false;  // it carries flames
    static void fields(auto& field, auto& vortex) {
        field("at", vortex.at);
        field("radius", vortex.radius, between(0, 512));
        field("strength", vortex.strength, between(0, 1));
        field("fire", vortex.fire);
    }
};

// The floor of a crater that is still burning.
struct MeteorFire {
    static constexpr double lasts_s = 8;  // longer than anything else that hunters set on fire

    Vec2 at{0, 0};
    float radius = 0, seconds = 0;   // seconds left
    Vec2i origin{0, 0}, size{0, 0};  // squares
    std::vector<bool> mask;          // which of them burn, row by row

    bool holds(Vec2i cell) const {
        const Vec2i in = cell - origin;
        return in.x >= 0 && in.y >= 0 && in.x < size.x && in.y < size.y;
    }
    std::size_t index(Vec2i cell) const {
        return static_cast<std::size_t>((cell.y - origin.y) * size.x + cell.x - origin.x);
    }
    bool burns(Vec2i cell) const { return holds(cell) && mask[index(cell)]; }
};

// Burning craters as peers send them: a flat list of numbers that can be validated as a whole. It begins with
// their count. Then follow, for each one, its place, radius, seconds, first square and size, and its burning
// squares, 24 in each number.
namespace meteor_packet {

std::vector<float> encode(std::span<const MeteorFire> fires);
bool valid(std::span<const float> packet);
std::vector<MeteorFire> decode(std::span<const float> packet);  // returns none if the packet isn't valid

}

// Everything that covers a stage's ground. The rules that control it show it there; nothing is shown while
// the ground is plain.
struct ElementalSurfaces {
    static constexpr std::size_t max_cells = 4096, max_vortices = 8, max_fires = 8;

    int revision = 0;  // grows with every change
    std::vector<Surface> cells;
    std::vector<Vortex> vortices;
    std::vector<MeteorFire> fires;
    static void fields(auto& field, auto& surfaces) {
        field("revision", surfaces.revision);
        field("cells", surfaces.cells, at_most(max_cells));
        for (auto& cell : surfaces.cells)  // apart from the cells: these change all the time, mostly alike
            field("strength", cell.strength, between(0, 1), in_steps(0.02));
        field("vortices", surfaces.vortices, at_most(max_vortices));
        std::vector<float> fire = meteor_packet::encode(surfaces.fires);
        field("fire", fire);
        if constexpr (!std::is_const_v<std::remove_reference_t<decltype(surfaces)>>)
            if (meteor_packet::valid(fire)) surfaces.fires = meteor_packet::decode(fire);
    }
};
const ElementalSurfaces& surfaces_on(const Stage& stage);  // of revision 0 while the ground is plain

}
