#pragma once

#include "engine/base/color.hpp"
#include "game/content/dungeon_layout.hpp"

namespace qf {

// Lairs are painted whole, part by part: what their painter and whoever shows and lights them must agree on.
struct LairPart {
    std::string picture;      // "tower_1", "tower_way_0"
    Rect area;                // of the ground
    int room = -1, way = -1;  // the stage whose room it is, or that whose door lies in it; -1 for small ones
};

// In the order in which they lie over one another. Pictures of the same name are the same in every lair.
std::vector<LairPart> lair_parts(const DungeonLayout& layout);
// Around all of them lies earth: a square picture, again and again.
constexpr int lair_earth = 384;
std::string lair_earth_picture(const DungeonLayout& layout);

// Walls are as high as three hunters. A picture reaches up to their top, and over those beside it.
constexpr int lair_wall = 94, lair_rim = 32;

struct LairRoomLights {
    enum class Light : unsigned char { flame, rune, lilac };
    struct Lamp {
        Light light;
        Vec2i foot;  // from the upper left corner of the room's floor
    };
    std::vector<Lamp> lamps;  // of stone, as high as a hunter
    Vec2 shine{0, 0};         // what is large stands in its light
    Color shining{0x8cc4ff};
    float glow = 0.7f;  // of each lamp
};
Vec2 lair_room_corner(const DungeonLayout& layout, int stage);  // of its floor
const LairRoomLights& lair_room_lights(std::string_view site, int stage);
std::array<Vec2, 2> lamps_at_door(int stage);  // their feet

}
