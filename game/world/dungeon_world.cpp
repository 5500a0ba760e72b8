/*
 * Builds the ground of a dungeon run out of chunks of tiles and changes it during the run. The
 * constructor cuts walls, floors and gates out of solid rock, following the rectangles of layout_,
 * and hands the finished chunks to the base class. Later changes use the same fill: opening a gate
 * or replacing the obstacles in the hall first writes tiles and then refreshes what is derived
 * from them. The remaining methods tell where fighters can appear and how far the camera may look.
 */
#include "game/world/dungeon_world.hpp"

#include "game/land/minimap_block.hpp"

namespace qf {

namespace {

constexpr float backdrop_margin = 2048;  // pixels of unexcavated stone that the camera may show

// Clips the area to the chunk, so a caller can pass a rectangle that spans several chunks. If it
// misses this one, a range is empty and nothing is written.
void fill(Chunk& chunk, const TileRect& area, Tile with) {
    Vec2i origin = first_tile(chunk.key);
    int left = std::max(area.x, origin.x), right = std::min(area.right(), origin.x + chunk_side);
    for (int y = std::max(area.y, origin.y); y < std::min(area.bottom(), origin.y + chunk_side); ++y)
        for (int x = left; x < right; ++x) chunk.tiles[index_in_chunk({x, y})] = with;
}

// Rock is transparent on the map, so that the stone around the dungeon shows through.
void draw_map_block(Chunk& chunk) {
    chunk.map_block = map_block(chunk.tiles, chunk.biome);
    for (std::size_t i = 0; i < chunk_area; ++i)
        if (chunk.tiles[i] == Tile::rock) chunk.map_block[i] = 0;
}

}

DungeonWorld::DungeonWorld(int stages, std::string_view site) : layout_(stages, site) {
    WorldWindow header;
    header.seed = DungeonLayout::seed;
    set_header(header);
    const TileRect& bounds = layout_.bounds();
    Vec2i low = chunk_of_tile({bounds.x, bounds.y});
    // right() and bottom() lie one past the last tile. Without the - 1, bounds that end exactly on
    // a chunk's edge would reach into the next chunk.
    Vec2i high = chunk_of_tile({bounds.right() - 1, bounds.bottom() - 1});
    for (int y = low.y; y <= high.y; ++y) {
        for (int x = low.x; x <= high.x; ++x) {
            TileRect area{x * chunk_side, y * chunk_side, chunk_side, chunk_side};
            auto touches = [&](const auto& floor) {
                return floor.area.grown(DungeonLayout::wall_depth).overlaps(area);
            };
            if (std::none_of(layout_.floors().begin(), layout_.floors().end(), touches)) continue;
            auto chunk = std::make_unique<Chunk>();
            chunk->key = {x, y};
            chunk->biome = DungeonLayout::biome;
            chunk->tiles.fill(Tile::rock);
            for (auto* rim : {&chunk->rim_above, &chunk->rim_below}) rim->fill(Tile::rock);
            for (auto* rim : {&chunk->rim_left, &chunk->rim_right}) rim->fill(Tile::rock);
            // The order matters: all walls, then all floors, then the gates. Where the wall around
            // one floor reaches into the next, the later floor wins, and a gate stays closed even
            // on a floor.
            for (const auto& floor : layout_.floors())
                fill(*chunk, floor.area.grown(DungeonLayout::wall_depth), Tile::temple_wall);
            for (const auto& floor : layout_.floors()) fill(*chunk, floor.area, floor.material);
            for (int i = 0; i < layout_.count(); ++i) fill(*chunk, DungeonLayout::stage(i).door, Tile::gate);
            draw_map_block(*chunk);
            add(std::move(chunk));
        }
    }
    constexpr Vec2i hall_spawn{10, 11};
    spawn_ = tile_center(layout_.is_hall() ? hall_spawn : DungeonLayout::spawn);
}

Vec2 DungeonWorld::dungeon_room_spawn(int room, int nth) const {
    return tile_center(DungeonLayout::stage(room).anchor +
                       DungeonLayout::spawn_offsets.at(static_cast<std::size_t>(nth)));
}

bool DungeonWorld::dungeon_room_contains(int room, Vec2 at) const {
    return DungeonLayout::stage(room).room.contains(tile_of(at));
}

void DungeonWorld::dungeon_unlock_room(int room) {
    if (room < 0 || room >= layout_.count()) return;
    const DungeonLayout::Stage& opened = DungeonLayout::stage(room);
    // One tile tells the state of the whole door. Once it is open, a second call ends here and
    // reports no change.
    if (tile_at(tile_center({opened.door.x, opened.door.y})) != Tile::gate) return;
    // A door may lie across the edge of two chunks, so all that it overlaps are changed.
    for (const auto& chunk : chunks()) {
        Vec2i origin = first_tile(chunk->key);
        if (!opened.door.overlaps({origin.x, origin.y, chunk_side, chunk_side})) continue;
        fill(*chunk, opened.door, opened.floor);
        refresh_ground(*chunk);
        draw_map_block(*chunk);
        chunk_map_changed.emit(chunk->key);
    }
}

void DungeonWorld::set_hall_obstacles(std::span<const TileRect> blocks) {
    for (const auto& chunk : chunks()) {
        // Laying the floors anew removes the earlier blocks. A block outside the floors would
        // survive the next call.
        for (const auto& floor : layout_.floors()) fill(*chunk, floor.area, floor.material);
        for (const TileRect& block : blocks) fill(*chunk, block, Tile::temple_wall);
        refresh_ground(*chunk);
    }
}

Vec2 DungeonWorld::random_walkable_in_ring(Vec2 center, float nearest, float farthest, Rng& rng, bool) const {
    // The caller's flag is ignored; in a dungeon the base class is given true.
    return World::random_walkable_in_ring(center, nearest, farthest, rng, true);
}

Rect DungeonWorld::camera_terrain_bounds(Vec2, const Rect&) const {
    constexpr Rect whole_hall{{0, 0}, {640, 360}};
    if (layout_.is_hall()) return whole_hall;
    return pixels_of(layout_.bounds()).grown(backdrop_margin);
}

}
