#include "view/world/land_map.hpp"

#include "game/world/distance_field.hpp"
#include "view/world/dye.hpp"
#include "view/world/ground_cells.hpp"
#include "view/world/land_noise.hpp"

#include <cmath>
#include <utility>

namespace qf {

namespace {

constexpr int country_colors = 6;          // keep, wash, water, deep water, foam, mist
constexpr Color painted_ground(0x3b533a);  // the middle of the painted grass
constexpr float country_winding = 400;     // pixels that countries reach over their chunks
constexpr int bridge_start = 46;           // the first paved column of its chunk

Rect area_of(Vec2i key) { return {Vec2(key * chunk_size), Vec2(chunk_size)}; }

template <class Pixel>
std::span<const std::byte> bytes_of(const Pixel& pixels) {
    return std::as_bytes(std::span(pixels));
}

}

// --- a chunk and what lies around it ---

struct LandMap::Surroundings {
    static constexpr int margin = 9, across = chunk_side + 2 * margin;
    std::vector<Tile> tiles;

    Surroundings(const ProtoWorld& world, const Chunk& chunk) {
        tiles.reserve(across * across);
        for (int y = -margin; y < chunk_side + margin; ++y)
            for (int x = -margin; x < chunk_side + margin; ++x) tiles.push_back(find(world, chunk, {x, y}));
    }
    Tile at(Vec2i local) const { return tiles[index(local)]; }
    static std::size_t index(Vec2i local) {
        return static_cast<std::size_t>((local.y + margin) * across + local.x + margin);
    }
    // How far each tile lies from the edge of its rock or water; on open ground, from the edge of a wood. 3
    // for each tile, at most 24.
    std::vector<std::uint8_t> depths() const {
        auto rock = depth_in([](Tile tile) { return tile == Tile::rock; });
        auto water = depth_in([](Tile tile) { return tile == Tile::water; });
        auto open = depth_in([](Tile tile) { return tile != Tile::forest; });
        auto wood = depth_in(  // goes on below rocks and lakes
            [](Tile tile) { return tile == Tile::forest || tile == Tile::rock || tile == Tile::water; });
        std::vector<std::uint8_t> all(tiles.size());
        for (std::size_t i = 0; i < tiles.size(); ++i) {
            Tile tile = tiles[i];
            const auto& own = tile == Tile::rock     ? rock
                              : tile == Tile::water  ? water
                              : tile == Tile::forest ? wood
                                                     : open;
            all[i] = own[i];
        }
        return all;
    }
    // 1: not all nine tiles are alike; 2: rock or a wall is among them.
    std::uint8_t around(Vec2i local) const {
        bool edge = false, below = false;
        for (int y = -1; y <= 1; ++y)
            for (int x = -1; x <= 1; ++x) {
                Tile tile = at(local + Vec2i{x, y});
                edge |= tile != at(local);
                below |= blocks_air(tile);
            }
        return static_cast<std::uint8_t>(edge | below << 1);
    }

private:
    template <class Belongs>
    std::vector<std::uint8_t> depth_in(Belongs belongs) const {
        std::vector<bool> inside;
        inside.reserve(tiles.size());
        for (Tile tile : tiles) inside.push_back(belongs(tile));
        return _water_depth(inside, across, across);
    }
    static Tile find(const ProtoWorld& world, const Chunk& chunk, Vec2i local) {
        Vec2i tile = first_tile(chunk.key) + local, key = chunk_of_tile(tile);
        const Chunk* there = key == chunk.key ? &chunk : world.chunk(key);
        if (there) return there->tiles[static_cast<std::size_t>(index_in_chunk(tile))];
        return chunk.generated(glm::clamp(local, Vec2i(-1), Vec2i(chunk_side)));
    }
};

// --- the textures ---

LandMap::LandMap(ProtoWorld& world, const DungeonLayout* dungeon)
    : world_(world),
      dungeon_(dungeon),
      tiles_({side * chunk_side, side * chunk_side}, Texture::Format::rgba8),
      countries_({side * country_colors, side}, Texture::Format::rgba32f),
      noise_(land_noise()),
      changes_{world.chunk_loaded.connect([this](Vec2i key) { changed(key); }),
               world.chunk_unloaded.connect([this](Vec2i key) { changed(key); }),
               world.chunk_map_changed.connect([this](Vec2i key) { changed(key); })} {}

void LandMap::give_to(Program& program) const {
    program.set("land_tiles", tiles_);
    program.set("land_countries", countries_);
    program.set("land_noise", noise_);
    program.set("land_is_underground", dungeon_ ? 1.0f : 0.0f);
}

Rect LandMap::wrapped(const Rect& area) {
    auto start = [](float at) { return std::floor(at / period) * period; };
    return {area.pos - Vec2(start(area.pos.x), start(area.pos.y)), area.size};
}

std::optional<Vec2i>& LandMap::written_at(Vec2i key) {
    return written_[static_cast<std::size_t>(floor_mod(key.y, side) * side + floor_mod(key.x, side))];
}

void LandMap::changed(Vec2i key) {
    if (written_at(key) == key) written_at(key).reset();
    constexpr float seen_over = Surroundings::margin * tile_size;
    Rect around = area_of(key).grown(seen_over);
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x)
            if (Vec2i near = key + Vec2i{x, y}; written_at(near) == near)
                stale_.push_back({near, area_of(near).clipped_to(around)});
}

// What was never written has to be there at once. Neighbours of a change only look over its border, so they
// follow one in each frame.
void LandMap::show(const Rect& seen) {
    constexpr float reach = chunk_size / 4;  // countries and shadows reach over their borders
    Vec2i low = chunk_of(seen.grown(reach).pos), high = chunk_of(seen.grown(reach).end());
    high = glm::min(high, low + (side - 1));
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x)
            if (Vec2i key{x, y}; written_at(key) != key) {
                write(key);
                changes_to_tell_.push_back(area_of(key).grown(country_winding));
            }
    if (stale_.empty()) return;
    Vec2i key = stale_.back().key;
    for (const Stale& stale : stale_)
        if (stale.key == key) changes_to_tell_.push_back(stale.border);
    std::erase_if(stale_, [key](const Stale& stale) { return stale.key == key; });
    if (written_at(key) == key) write(key);
}

// The edge of a lake strays by less than a tile, and water melts where the foam of its country is orange.
LandMap::Waters LandMap::waters_in(const Rect& area) const {
    const Rect around = area.grown(tile_size);
    const Vec2i low = tile_of(around.pos), high = tile_of(around.end());
    bool wet = false;
    for (int y = low.y; y <= high.y && !wet; ++y)
        for (int x = low.x; x <= high.x && !wet; ++x)
            wet = world_.tile_at(tile_center({x, y})) == Tile::water;
    Waters waters;
    if (!wet) return waters;
    const Rect countries = area.grown(country_winding);
    const Vec2i first = chunk_of(countries.pos), last = chunk_of(countries.end());
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            if (const Chunk* chunk = world_.chunk({x, y})) {
                const Color foam = HuntBiomes::profile(chunk->biome).foam;
                (foam.r - foam.b > 0.5f ? waters.molten : waters.cold) = true;
            }
    return waters;
}

std::vector<Rect> LandMap::take_changes() { return std::exchange(changes_to_tell_, {}); }

void LandMap::write(Vec2i key) {
    const Chunk* chunk = world_.chunk(key);
    write_country(key, chunk);
    write_tiles(key, chunk);
    written_at(key) = key;
}

// Four bytes for a tile: its kind and 1 (0: not ready), the cell of what people built, what lies around it,
// and how far the edge of its ground is.
void LandMap::write_tiles(Vec2i key, const Chunk* chunk) {
    std::vector<std::array<std::uint8_t, 4>> texels(chunk_area);
    if (chunk) {
        Surroundings land(world_, *chunk);
        std::vector<std::uint8_t> depths = land.depths();
        for (int y = 0; y < chunk_side; ++y)
            for (int x = 0; x < chunk_side; ++x) {
                Vec2i local{x, y}, tile = first_tile(key) + local;
                Tile kind = land.at(local);
                if (chunk->bridge && kind == Tile::road && x >= bridge_start) kind = Tile::keep_floor;
                if (kind == Tile::gate) kind = dungeon_ ? dungeon_->door_floor(tile) : Tile::keep_floor;
                texels[static_cast<std::size_t>(index_in_chunk(local))] = {
                    static_cast<std::uint8_t>(static_cast<int>(kind) + 1), built_cell(tile, kind),
                    land.around(local), depths[Surroundings::index(local)]};
            }
    }
    tiles_.update(Vec2i(floor_mod(key.x, side), floor_mod(key.y, side)) * chunk_side,
                  {chunk_side, chunk_side}, bytes_of(texels));
}

// A column of the masonry, or a band of the pavers.
std::uint8_t LandMap::built_cell(Vec2i tile, Tile kind) const {
    if (kind == Tile::keep_wall) return static_cast<std::uint8_t>(_pick_variant(tile));
    if (kind == Tile::temple_wall)
        return static_cast<std::uint8_t>(GroundArt::variants + _pick_variant(tile));
    Paver band = kind == Tile::temple_floor ? Paver::veilbone : Paver::ash;
    return static_cast<std::uint8_t>(dungeon_ ? dungeon_->paver_band(tile, band) : band);
}

// The colours of the chunk's country, side by side. A chunk that is not ready has none; a dungeon is one
// country.
void LandMap::write_country(Vec2i key, const Chunk* chunk) {
    std::array<Color, country_colors> colors;
    colors.fill({0, 0, 0, 0});
    if (chunk || dungeon_) {
        const Biome biome = chunk ? chunk->biome : DungeonLayout::biome;
        const BiomeProfile& profile = HuntBiomes::profile(biome);
        Dye ground = dye(painted_ground, profile.ground, 0.5f);
        colors = {ground.keep, ground.wash, profile.water, profile.water_deep, profile.foam, profile.mist};
        colors[1].a = static_cast<float>(biome);
        colors[5].a = profile.density;
    }
    countries_.update({floor_mod(key.x, side) * country_colors, floor_mod(key.y, side)}, {country_colors, 1},
                      bytes_of(colors));
}

}
