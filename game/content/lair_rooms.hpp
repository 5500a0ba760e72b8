#pragma once

#include "engine/base/color.hpp"
#include "game/content/dungeon_layout.hpp"

namespace qf {

// Lairs are painted whole, part by part: what their painter and whoever shows and lights them must agree on.
struct LairPart {
    // A way has the door of its stage in it, and leads to the next room or to a landing. Small rooms have
    // passages without one.
    enum Kind : unsigned char { room, way, landing, small_room, passage };
    std::string picture;  // "tower/1", "tower/way_0"
    Rect area;            // of the ground
    Kind kind = room;
    int stage = 0;
};

// All lairs that are painted. Those in the shrine's rooms may end behind each of them, others have all
// theirs.
const std::vector<DungeonLayout>& painted_lairs();

// In the order in which they lie over one another. Pictures of the same name are the same in every lair.
std::vector<LairPart> lair_parts(const DungeonLayout& layout);
// Around all of them lies earth: a square picture, again and again.
constexpr int lair_earth = 384;
std::string lair_earth_picture(const DungeonLayout& layout);

// Walls are as high as three hunters, and a picture reaches over them to all sides: there is its floor's
// corner.
constexpr int lair_wall = 94, lair_rim = 32;
constexpr Vec2 lair_corner{lair_rim, lair_wall + lair_rim};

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
