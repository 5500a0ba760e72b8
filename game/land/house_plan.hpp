#pragma once

#include "engine/records/fields.hpp"
#include "game/content/tiles.hpp"

#include <cstdint>

namespace qf {

WORDS(HouseKind, shelter, dyer, wayhouse, watch_hall, annex, trail_lodge, trail_cottage);

constexpr int house_looks = 3;  // of shelters and of the houses along the trails

// A building as it is seen from outside.
struct HouseFront {
    HouseKind kind = HouseKind::shelter;
    Vec2 place{0, 0};  // the middle of its ground line
    float scale = 1;
    bool mirrored = false;
    bool roadside = false;     // the one beside the marches road
    bool shared_yard = false;  // stands in the watch town, where the dyer's wall makes room for its neighbour
    std::uint8_t look = 0;     // neighbours differ
};

// The floor plan of a house that can be entered. Inside its bounds everything but floor and door is wall.
struct HousePlan {
    explicit HousePlan(const HouseFront& front);
    void extend_sill();  // lays a deck below the door, where the ground is not fit to stand on

    bool contains(Vec2 at) const { return bounds.contains(at) || porch.contains(at); }
    bool has_floor(Vec2 at) const {
        return floor_area.contains(at) || door.contains(at) || porch.contains(at);
    }
    Rect hides() const {  // from view: its own ground, and what lies behind its roof
        constexpr float behind = 56;
        return {bounds.pos - Vec2(0, behind), bounds.size + Vec2(0, behind)};
    }
    bool indoors(Vec2 at) const { return bounds.contains(at) && has_floor(at); }

    HouseFront front;
    Vec2i key{0, 0};  // how files and peers name it
    Rect bounds, floor_area, door;
    Rect porch;  // empty without a deck
    Rect near;   // where a mover has to mind the walls
    Vec2 lamp{0, 0};
};

Vec2i house_key(Vec2 place);  // of the house that stands there: its square of 8 pixels

// The least rectangle around both; an empty one counts for nothing.
Rect joined(const Rect& a, const Rect& b);

}
