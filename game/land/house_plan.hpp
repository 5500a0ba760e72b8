#pragma once

#include "engine/records/fields.hpp"
#include "game/content/tiles.hpp"

#include <cstdint>

namespace qf {

WORDS(HouseKind, shelter, dyer, wayhouse, watch_hall, annex, trail_lodge, trail_cottage);

constexpr int house_looks = 3;  // of each kind, in each country

// A building as seen from outside.
struct HouseFront {
    HouseKind kind = HouseKind::shelter;
    Vec2 place{0, 0};  // the middle of its ground line
    float scale = 1;
    bool mirrored = false;
    bool roadside = false;     // the one beside the marches road
    bool shared_yard = false;  // in the watch town, where the dyer's wall leaves room for its neighbour
    std::uint8_t look = 0;     // so that neighbours differ
};

// The floor plan of a house that can be entered. Within its bounds, everything except floor and door is wall.
struct HousePlan {
    explicit HousePlan(const HouseFront& front);
    void extend_sill();  // adds a deck below the door, where the ground isn't walkable

    bool contains(Vec2 at) const { return bounds.contains(at) || porch.contains(at); }
    bool has_floor(Vec2 at) const {
        return floor_area.contains(at) || door.contains(at) || porch.contains(at);
    }
    Rect hides() const {  // what it hides from view: its own ground, and what is behind its roof
        constexpr float behind = 56;
        return {bounds.pos - Vec2(0, behind), bounds.size + Vec2(0, behind)};
    }
    bool indoors(Vec2 at) const { return bounds.contains(at) && has_floor(at); }

    HouseFront front;
    Vec2i key{0, 0};  // its name in files and packets
    Rect bounds, floor_area, door;
    Rect porch;  // empty without a deck
    Rect near;   // where movement must check the walls
    Vec2 lamp{0, 0};
};

Vec2i house_key(Vec2 place);  // of the house at that place: its square of 8 pixels

// The smallest rectangle around both; an empty one is ignored.
Rect joined(const Rect& a, const Rect& b);

}
