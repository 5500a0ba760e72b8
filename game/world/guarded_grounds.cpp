#include "game/world/guarded_grounds.hpp"

#include "game/land/straight_path.hpp"

namespace qf {

GuardedEntranceRecord::GuardedEntranceRecord(const KeepSite& site, Vec2i chunk) : id(site.id) {
    Vec2i origin = first_tile(chunk);
    auto point = [&](int x, int y) { return tile_center(origin + Vec2i{x, y}); };
    auto territory = [&](const std::array<int, 4>& r) {
        return pixels_of({origin.x + r[0], origin.y + r[1], r[2], r[3]});
    };
    gate = point(site.x, site.y);
    guardian = point(site.gx, site.gy);
    boss = point(site.bx, site.by);
    temple_boss = point(site.tx, site.ty);
    guardian_territory = territory(site.guardian_territory);
    boss_territory = territory(site.boss_territory);
    temple_territory = territory(site.temple_territory);
}

bool supports_keep_landings(const Tiles& tiles) {
    auto at = [&](Vec2i local) { return tiles[index_in_chunk(local)]; };
    if (at({8, 32}) != Tile::gate) return false;
    for (const TileRect& landing : keep_landings) {
        bool north = landing.y == 9;
        Vec2i inward = north ? Vec2i{0, 1} : Vec2i{1, 0}, across = north ? Vec2i{1, 0} : Vec2i{0, 1};
        for (int lane = 0; lane < 3; ++lane) {
            Vec2i edge = Vec2i{landing.x, landing.y} + across * lane - inward;
            for (int depth = 0; depth < 4; ++depth)
                if (at(edge + inward * depth) != (depth < 3 ? Tile::keep_wall : Tile::keep_floor))
                    return false;
        }
    }
    return true;
}

void GuardedGrounds::set_landings(Ground& ground) const {
    ground.now = *ground.closed;
    if (!is_open(duduzivor_gate)) return;
    for (const TileRect& landing : keep_landings)
        for (int y = landing.y; y < landing.bottom(); ++y)
            for (int x = landing.x; x < landing.right(); ++x)
                ground.now[index_in_chunk({x, y})] = Tile::keep_floor;
}

bool GuardedGrounds::remember(Chunk& chunk) {
    if (chunk.biome != Biome::duduzivor_keep && chunk.biome != Biome::veilbone_temple) return false;
    Ground& ground = grounds_[chunk.key];
    ground = {chunk.tiles, {}};
    bool keep = chunk.biome == Biome::duduzivor_keep && chunk.guarded_entrance &&
                chunk.guarded_entrance->id == duduzivor_gate;
    if (!keep || !supports_keep_landings(chunk.tiles)) return false;
    ground.closed = chunk.tiles;
    set_landings(ground);
    chunk.tiles = ground.now;
    return is_open(duduzivor_gate);
}

bool GuardedGrounds::set_open(std::string_view gate, bool open) {
    if (is_open(gate) == open) return false;
    if (open)
        opened_.emplace(gate);
    else
        opened_.erase(opened_.find(gate));
    if (gate == duduzivor_gate)
        for (auto& [key, ground] : grounds_)
            if (ground.closed) set_landings(ground);
    return true;
}

const Tiles* GuardedGrounds::tiles(Vec2i chunk) const {
    auto found = grounds_.find(chunk);
    return found == grounds_.end() ? nullptr : &found->second.now;
}

bool GuardedGrounds::path_blocked(Vec2 from, Vec2 to, const Rect& barrier) const {
    if (grounds_.empty()) return false;
    if (chunk_of(from) == chunk_of(to) && !tiles(chunk_of(from))) return false;
    bool gate_open = is_open(duduzivor_gate);
    return !all_along(from, to, [&](Vec2 at) {
        if (barrier.contains(at)) return false;
        const Tiles* ground = tiles(chunk_of(at));
        if (!ground) return true;
        Tile tile = (*ground)[index_in_chunk(tile_of(at))];
        return tile < Tile::keep_wall || (tile == Tile::gate && gate_open);
    });
}

}
