#pragma once

#include "game/career/frontier.hpp"
#include "game/content/biome.hpp"
#include "game/content/tiles.hpp"
#include "game/land/dressing.hpp"
#include "game/land/house_plan.hpp"

#include <optional>
#include <string>
#include <vector>

// A chunk of the world: what the generator makes, and what the world adds before it can be entered.
namespace qf {

// --- sites, in tiles of their chunk ---

struct LairEntrance {
    std::string id;
    int x = 0, y = 0;
    FIELDS(id, x, y)
    bool operator==(const LairEntrance&) const = default;
};

// A small place worth a detour: a fallen tower, a ring of stones. It has chests, camps and guards.
struct SightRecord {
    std::string id;
    int x = 0, y = 0, size = 0;  // its centre and its width
    bool great = false;
    FIELDS(id, x, y, size, great)
    bool operator==(const SightRecord&) const = default;
};

// A keep: its gate, and the places and territories of its guardian and bosses. Those of the temple are in the
// chunk below.
struct KeepSite {
    std::string id;
    int x = 0, y = 0, gx = 0, gy = 0, bx = 0, by = 0, tx = 0, ty = 0;  // gate, guardian, boss, temple's boss
    std::array<int, 4> guardian_territory{}, boss_territory{}, temple_territory{};  // x, y, width, height
    FIELDS(id, x, y, gx, gy, bx, by, tx, ty, guardian_territory, boss_territory, temple_territory)
    bool operator==(const KeepSite&) const = default;
};

// The numbers of names complete text keys: "hamlet_name_3".
struct MarketHamletRecord {
    int x = 0, y = 0, road_y = 0;
    int name = 0, founder = 0, faction = 0;
    SupplyOffer merchant, warden;
    static void fields(auto& field, auto& hamlet) {
        field("x", hamlet.x);
        field("y", hamlet.y);
        field("road_y", hamlet.road_y);
        field("name", hamlet.name);
        field("founder", hamlet.founder);
        field("faction", hamlet.faction, between(0, 2));
        field("merchant", hamlet.merchant);
        field("warden", hamlet.warden);
    }
    Vec2 site() const { return tile_center({x, y}); }
    TileRect plot() const { return {x - 5, y - 4, 11, 8}; }
    bool operator==(const MarketHamletRecord&) const = default;
};

struct FrontierTownRecord {
    int x = 0, y = 0, name = 0, mirror = 1;
    FIELDS(x, y, name, mirror)
    Vec2 site() const { return tile_center({chunk_side + x, y - chunk_side}); }
    TileRect plot() const { return {x - 10, y - 6, 21, 13}; }
    bool operator==(const FrontierTownRecord&) const = default;
};

// --- the land as the generator makes it ---

struct WorldChunkRecord {
    Vec2i key{0, 0};
    Biome biome = biomes::default_biome;
    Tiles tiles{};
    std::vector<LairEntrance> entrances;
    std::vector<SightRecord> sights;
    std::string regional_legend;
    bool bridge = false;  // a bridge with parapets covers columns 46 to 63, rows 29 to 35
    std::optional<KeepSite> guarded_entrance;
    std::optional<MarketHamletRecord> market_hamlet;  // chunk (0, 0)
    std::optional<FrontierTownRecord> frontier_town;  // chunk (1, -1)

    Vec2 place_of(const LairEntrance& lair) const {  // in the world
        return tile_center(first_tile(key) + Vec2i(lair.x, lair.y));
    }
    bool operator==(const WorldChunkRecord&) const = default;
};

// --- the land as the world completes it ---

// How a crater has changed a tile: the height of the ground, relative to its normal level, and the depth of
// the water on it, both in millimetres.
struct CraterCell {
    int bed = 0, water = -1;  // -1: unchanged
    bool is_changed() const { return water >= 0; }
};

// Colours of the minimap, one pixel for a tile, as 0xAABBGGRR: the bytes r, g, b, a in memory.
using MapBlock = std::array<std::uint32_t, chunk_area>;

// Water in whole millimetres: a lake's depth, and the depth from which water is visible.
inline constexpr int lake_mm = 360, visible_mm = 12;

struct Chunk : WorldChunkRecord {
    std::uint32_t seed = 0;  // of its world

    // The tiles in their current state: gates open or shut, breaches barred. Movement and shots use these.
    Tiles ground{};

    // The neighbours' tiles all around, so that borders look the same from both sides: 66 above, 66 below, 64
    // on the left, 64 on the right, starting at the upper left corner.
    std::array<Tile, 66> rim_above{}, rim_below{};
    std::array<Tile, 64> rim_left{}, rim_right{};

    std::array<std::optional<Biome>, 9> countries;  // the chunk's own biome and those around it, row by row

    std::optional<Vec2i> trail_center;                 // the centre tile of its small settlement
    Dressing dressing;                                 // things on the ground that block no one
    std::array<std::uint16_t, chunk_area> props_on{};  // for each tile: 1 + the index of the prop on it, or 0
    std::vector<HousePlan> houses;
    std::vector<Rect> foundations;  // of buildings that can't be entered; they stop walkers and shots
    // One bit for each of its 8 x 8 squares of 128 pixels, set if a house reaches into it.
    std::uint64_t house_cells = 0;
    std::uint64_t foundation_cells = 0;  // the same for foundations
    MapBlock map_block{};

    std::vector<Rect> rifts;               // rifts that reach into the chunk
    std::vector<CraterCell> crater_water;  // for each tile; empty if no crater holds water here

    // Whether the tile alone decides if a place there is walkable.
    bool is_plain(Vec2i local) const {
        const int square = local.y / 8 * 8 + local.x / 8;
        return !((house_cells | foundation_cells) >> square & 1) && rifts.empty() && crater_water.empty();
    }
    // Returns -1 where no crater has changed the water, and for a lake that has only lost some of its water:
    // that still counts as one.
    int crater_depth_mm(std::size_t tile) const {
        if (crater_water.empty() || !crater_water[tile].is_changed()) return -1;
        const bool is_lake = ground[tile] == Tile::water && crater_water[tile].bed >= -lake_mm;
        return is_lake ? -1 : crater_water[tile].water;
    }
    bool shows_water(std::size_t tile) const {
        const int depth = crater_depth_mm(tile);
        return depth < 0 ? ground[tile] == Tile::water : depth >= visible_mm;
    }

    // The biome of the chunk itself or of a neighbour: -1 to 1 in each direction.
    Biome country(Vec2i beside) const {
        return countries[static_cast<std::size_t>((beside.y + 1) * 3 + beside.x + 1)].value_or(biome);
    }

    // The generated tile, in the chunk or one step outside it; for places farther away, the nearest of those.
    Tile generated(Vec2i local) const {
        local = glm::clamp(local, -1, chunk_side);
        if (local.y < 0) return rim_above[static_cast<std::size_t>(local.x + 1)];
        if (local.y >= chunk_side) return rim_below[static_cast<std::size_t>(local.x + 1)];
        if (local.x < 0) return rim_left[static_cast<std::size_t>(local.y)];
        if (local.x >= chunk_side) return rim_right[static_cast<std::size_t>(local.y)];
        return tiles[index_in_chunk(local)];
    }
};

}
