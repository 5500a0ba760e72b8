#pragma once

#include "engine/base/color.hpp"
#include "game/content/dungeon_layout.hpp"

#include <optional>

namespace qf {

// Lairs are painted in parts. The painter and the views that draw and light them share these definitions.
struct LairPart {
    // A way contains the door of its stage, and leads to the next room or to a landing. A passage leads to a
    // small room and has no door.
    enum Kind : unsigned char { room, way, landing, small_room, passage };
    std::string picture;  // such as "tower/1" or "tower/way_0"
    Rect area;            // of the ground
    Kind kind = room;
    int stage = 0;
};

// All painted lairs. In the shrine, a lair may end after any room; the others always have all of theirs.
const std::vector<DungeonLayout>& painted_lairs();

// In drawing order. Parts with the same picture name look the same in every lair.
std::vector<LairPart> lair_parts(const DungeonLayout& layout);
// Lairs are surrounded by earth: a square picture of this size that repeats.
constexpr int lair_earth = 384;
std::string lair_earth_picture(const DungeonLayout& layout);

// Walls are as high as three hunters, and pictures extend beyond the floor on all sides. `lair_corner` is the
// floor's corner within its picture.
constexpr int lair_wall = 94, lair_rim = 32;
constexpr Vec2 lair_corner{lair_rim, lair_wall + lair_rim};

struct LairRoomLights {
    enum class Light : unsigned char { flame, rune, lilac };
    struct Lamp {
        Light light;
        Vec2i foot;  // from the upper left corner of the room's floor
    };
    std::vector<Lamp> lamps;  // of stone, as high as a hunter
    Vec2 shine{0, 0};         // where the room's large light is
    Color shining{0x8cc4ff};
    float glow = 0.7f;  // of each lamp
};
Vec2 lair_room_corner(const DungeonLayout& layout, int stage);  // of its floor

// Three lairs share the rooms of the shrine. Each has stone and light of its own colour, but never red or
// amber, which warn.
Color lair_tint(const DungeonLayout& layout);

// By which hunters enter: how far these are along the far wall of the first room. Tombs have nothing like it.
inline constexpr int shrine_door = 44, tower_stairs = 236, mouth_of_cave = 222;
std::optional<Vec2> lair_way_in(const DungeonLayout& layout);

const LairRoomLights& lair_room_lights(std::string_view site, int stage);
std::array<Vec2, 2> lamps_at_door(int stage);  // their feet

}
