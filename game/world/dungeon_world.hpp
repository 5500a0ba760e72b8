#pragma once

#include "game/content/dungeon_layout.hpp"
#include "game/world/world.hpp"

namespace qf {

// The ground of a dungeon run, carved from its layout. Its walls stop every shot and separate all fighters.
class DungeonWorld : public World {
public:
    explicit DungeonWorld(int stages, std::string_view site = "");

    const DungeonLayout& layout() const { return layout_; }
    const DungeonLayout* dungeon() const override { return &layout_; }
    Vec2 dungeon_room_anchor(int room) const { return dungeon_room_spawn(room, 0); }
    Vec2 dungeon_room_spawn(int room, int nth) const;  // 0 to 7
    bool dungeon_room_contains(int room, Vec2 at) const;
    Vec2 dungeon_door(int room) const { return pixels_of(DungeonLayout::stage(room).door).center(); }
    Vec2 dungeon_exit_point() const { return tile_center(layout_.exit_tile()); }
    void dungeon_unlock_room(int room);  // opens its gate, if it is closed
    // Replaces the obstacles in the hall.
    void set_hall_obstacles(std::span<const TileRect> blocks);

    Vec2 random_walkable_in_ring(Vec2 center, float nearest, float farthest, Rng& rng, bool) const override;
    bool walls_stop_all_shots() const override { return true; }
    bool guarded_path_blocked(Vec2 from, Vec2 to) const override { return !air_path_clear(from, to); }
    Rect camera_terrain_bounds(Vec2 focus, const Rect& view) const override;

private:
    bool can_fracture(const Chunk&) const override { return false; }

    DungeonLayout layout_;
};

// The hall where hunters practise against guardians. It needs no map.
inline bool is_hall(const World& world) { return world.dungeon() && world.dungeon()->is_hall(); }

}
