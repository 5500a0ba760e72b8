#pragma once

#include "engine/canvas/texture.hpp"
#include "game/content/dungeon_layout.hpp"
#include "game/world/world.hpp"

#include <vector>

namespace qf {

// The land around the hunter as a picture, with one pixel per tile. It moves when the hunter enters another
// chunk. Otherwise only chunks that are new, gone or changed are painted and uploaded. In a dungeon it shows
// all rooms at once.
class MapWindow {
public:
    static constexpr Color void_color{0x0c1216};  // for unknown land
    static constexpr int chunks_across = 5;

    explicit MapWindow(World& world);
    MapWindow(const MapWindow&) = delete;
    MapWindow& operator=(const MapWindow&) = delete;

    void follow(Vec2 hunter);
    const Texture& picture();  // needs a window, like all drawing
    bool shows_dungeon() const { return dungeon_ != nullptr; }
    Vec2 share_at(Vec2 place) const;  // a place in the world: 0 to 1 each way is on the map

private:
    void paint(Vec2i chunk);

    World& world_;
    const DungeonLayout* dungeon_;
    int tiles_;
    Vec2i origin_{0, 0};  // the map's upper left tile
    std::optional<Vec2i> center_;
    std::optional<Texture> picture_;
    std::vector<Vec2i> stale_;  // chunks
    std::array<Connection, 4> changes_;
};

}
