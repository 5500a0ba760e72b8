/*
 * Loaded chunks become answerable ground here: each one gets its derived data on the way in, and
 * point queries read that data later. A chunk's walkable layer, foundation mask and prop lookup
 * are filled before it joins the grid, then the house, rift and water data that depend on its
 * neighbours are brought up to date, and only then is its arrival signalled. The house index holds
 * bare pointers into loaded chunks, so adding or removing a chunk must rebuild it. Gates, the
 * barrier and the monument are kept outside the chunks, so that later arrivals receive them too.
 */
#include "game/world/world.hpp"

#include "engine/base/hash.hpp"
#include "game/land/minimap_block.hpp"
#include "game/land/prepare_chunk.hpp"

namespace qf {

namespace {

constexpr int house_cell_size = 128;
// Must be 8: the shifts by 3 and masks with 7 below assume it, and 64 squares just fill a 64-bit
// mask.
constexpr int house_cells_each_way = chunk_size / house_cell_size;

Vec2i cell_of(Vec2 at) { return {floored(at.x / house_cell_size), floored(at.y / house_cell_size)}; }
// Masking also works for negative squares: (9, -1) becomes column 1, row 7, so bit 57, in chunk
// (1, -1).
std::uint64_t bit_of(Vec2i cell) {
    return std::uint64_t{1} << ((cell.y & 7) * house_cells_each_way + (cell.x & 7));
}

// Squares beyond the border are skipped, since masking would wrap them onto unrelated squares of
// this chunk.
void index_foundation(Chunk& chunk, const Rect& foundation) {
    const Vec2i low = cell_of(foundation.pos), high = cell_of(foundation.end());
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x)
            if (Vec2i{x >> 3, y >> 3} == chunk.key) chunk.foundation_cells |= bit_of({x, y});
}

void build_on(Chunk& chunk, const Rect& foundation) {
    if (!foundation.overlaps(ground_of(chunk.key))) return;
    chunk.foundations.push_back(foundation);
    index_foundation(chunk, foundation);
}

}

// --- chunks ---

World::World(Vec2 boot_position) : boot_position_(boot_position) {}

// A chunk whose key is already loaded is dropped, and the old one stays.
void World::add(std::unique_ptr<Chunk> chunk) {
    if (grid_.find(chunk->key)) return;
    Chunk& added = *chunk;
    if (added.market_hamlet && added.key == Vec2i{0, 0}) market_hamlet_ = added.market_hamlet;
    if (added.frontier_town && added.key == Vec2i{1, -1}) town_site_ = added.frontier_town;
    if (guarded_.remember(added)) added.map_block = map_block(added.tiles, added.biome);
    refresh_ground(added);
    // These are already in the list, so they are only indexed; build_on would append to the list
    // during the loop.
    for (const Rect& foundation : added.foundations) index_foundation(added, foundation);
    build_on(added, monument_);
    // Indices are stored plus one, so the first prop is 1 and 0 can mean none. If two props share
    // a tile, the later one wins.
    for (std::size_t i = 0; i < added.dressing.props.size(); ++i)
        if (const Vec2i tile = tile_of(added.dressing.props[i].foot); chunk_of_tile(tile) == added.key)
            added.props_on[index_in_chunk(tile)] = static_cast<std::uint16_t>(i + 1);
    grid_.add(std::move(chunk));
    index_houses();
    index_rifts();
    settle_water_in(ground_of(added.key));
    chunk_loaded.emit(added.key);
}

void World::set_monument(const Rect& foot) {
    if (foot == monument_) return;
    monument_ = foot;
    for (const auto& chunk : chunks()) build_on(*chunk, foot);
    ground_changed.emit(foot);
}

void World::remove(Vec2i key) {
    // Holds the chunk until the function ends, so its houses still exist while the index that
    // points to them is rebuilt.
    std::unique_ptr<Chunk> removed = grid_.remove(key);
    if (!removed) return;
    index_houses();
    settle_water_in(ground_of(key));
    chunk_unloaded.emit(key);
}

TileRect World::loaded_bounds() const {
    if (chunks().empty()) return {};
    Vec2i low = chunks().front()->key, high = low;
    for (const auto& chunk : chunks()) {
        low = glm::min(low, chunk->key);
        high = glm::max(high, chunk->key);
    }
    // Both ends count: keys from -1 to 2 give a width of 4.
    return {low.x, low.y, high.x - low.x + 1, high.y - low.y + 1};
}

// Starts again from the unchanged tiles, so it can be repeated and a lifted barrier leaves no
// trace. The barrier comes last and overrides open gates and opened rock.
void World::refresh_ground(Chunk& chunk) const {
    chunk.ground = chunk.tiles;
    if (guarded_.is_open(duduzivor_gate))
        std::replace(chunk.ground.begin(), chunk.ground.end(), Tile::gate, Tile::keep_floor);
    open_rock(chunk);
    if (!barrier_.overlaps(ground_of(chunk.key))) return;
    const Vec2i origin = first_tile(chunk.key);
    for (int y = 0; y < chunk_side; ++y)
        for (int x = 0; x < chunk_side; ++x)
            if (barrier_.contains(tile_corner(origin + Vec2i{x, y})))
                chunk.ground[index_in_chunk({x, y})] = Tile::keep_wall;
}

// A house may reach over the border of its chunk, so its squares are looked up across chunks.
void World::index_houses() {
    houses_.clear();
    for (const auto& chunk : chunks()) {
        chunk->house_cells = 0;
        for (const HousePlan& house : chunk->houses) {
            // Ruins are left out, so a house that falls or is rebuilt needs a new index before
            // queries notice.
            if (is_ruined(house)) continue;
            // Uses the wider outline that near_house tests, so one index serves all the house
            // queries.
            Vec2i low = cell_of(house.near.pos), high = cell_of(house.near.end());
            for (int y = low.y; y <= high.y; ++y)
                for (int x = low.x; x <= high.x; ++x) houses_[packed({x, y})].push_back(&house);
        }
    }
    for (const auto& [key, houses] : houses_) {
        Vec2i cell{static_cast<std::int32_t>(key >> 32), static_cast<std::int32_t>(key)};
        if (Chunk* chunk = grid_.find({cell.x >> 3, cell.y >> 3})) chunk->house_cells |= bit_of(cell);
    }
}

// The mask rejects most empty squares before the map lookup. Without a loaded chunk here there is
// no mask, yet a loaded neighbour's house may reach in, so the map is still asked.
const HousePlan* World::house_where(Vec2 at, bool (*holds)(const HousePlan&, Vec2)) const {
    if (houses_.empty()) return nullptr;
    Vec2i cell = cell_of(at);
    const Chunk* here = chunk({cell.x >> 3, cell.y >> 3});
    if (here && !(here->house_cells & bit_of(cell))) return nullptr;
    auto found = houses_.find(packed(cell));
    if (found == houses_.end()) return nullptr;
    for (const HousePlan* house : found->second)
        if (holds(*house, at)) return house;
    return nullptr;
}

bool World::on_foundation(Vec2 at) const {
    const Chunk* here = chunk(chunk_of(at));
    return here && (here->foundation_cells & bit_of(cell_of(at))) &&
           std::ranges::any_of(here->foundations,
                               [&](const Rect& foundation) { return foundation.contains(at); });
}

const HousePlan* World::house_around(Vec2 at) const {
    const HousePlan* house = house_at(at);
    return house && house->indoors(at) ? house : nullptr;
}

const HousePlan* World::house_at(Vec2 at) const {
    return house_where(at, [](const HousePlan& house, Vec2 point) { return house.contains(point); });
}

const HousePlan* World::near_house(Vec2 at) const {
    return house_where(at, [](const HousePlan& house, Vec2 point) { return house.near.contains(point); });
}

// --- data that outlasts the chunks ---

void World::set_header(const WorldWindow& header) {
    seed_ = header.seed;
    routes_.clear();
    for (auto [biome, route] : header.regional_routes) {
        Vec2i chunk{route[0], route[1]};
        // The last two numbers count tiles from the chunk's first tile; the point is the centre of
        // that tile.
        routes_.push_back({biome, chunk, tile_center(first_tile(chunk) + Vec2i{route[2], route[3]})});
    }
    if (header.palecrown_trail)
        trail_.emplace(*header.palecrown_trail);
    else
        trail_.reset();
}

const World::RegionalRoute* World::route_to(Biome region) const {
    const auto route = std::ranges::find(routes_, region, &RegionalRoute::biome);
    return route == routes_.end() ? nullptr : &*route;
}

void World::load_chunks(const WorldWindow& made, bool trail_settlements) {
    set_header(made);
    for (const WorldChunkRecord& chunk : made.chunks) add(dress(made, chunk.key, trail_settlements));
}

// --- keeps ---

std::optional<GuardedEntranceRecord> World::guarded_entrance() const {
    for (const auto& chunk : chunks())
        if (chunk->guarded_entrance) return GuardedEntranceRecord(*chunk->guarded_entrance, chunk->key);
    return std::nullopt;
}

void World::set_guarded_entrance_open(std::string_view id, bool open) {
    if (!guarded_.set_open(id, open) || id != duduzivor_gate) return;
    for (const auto& chunk : chunks()) {
        if (chunk->biome != Biome::duduzivor_keep) continue;
        // The minimap block and the ground both derive from the tiles, so these are replaced
        // first, and listeners hear of it last.
        chunk->tiles = *guarded_.tiles(chunk->key);
        chunk->map_block = map_block(chunk->tiles, chunk->biome);
        refresh_ground(*chunk);
        chunk_map_changed.emit(chunk->key);
    }
}

void World::set_fortress_barrier(const Rect& breach) {
    if (breach == barrier_) return;
    barrier_ = breach;
    for (const auto& chunk : chunks())
        if (guarded_.tiles(chunk->key)) refresh_ground(*chunk);
    ground_changed.emit(breach);
}

bool World::guarded_path_blocked(Vec2 from, Vec2 to) const {
    return guarded_.path_blocked(from, to, barrier_);
}

// --- the camera ---

bool World::chunks_ready(Vec2i low, Vec2i high) const {
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x)
            if (!chunk({x, y})) return false;
    return true;
}

// Shows the whole view if it is loaded, otherwise a rectangle of loaded chunks grown from the
// focus, or nothing if the focus itself isn't loaded. It widens along the focus row first, then
// adds only rows loaded across that full width. With a view of chunks (0, 0) to (2, 1), focus in
// (1, 0) and (2, 1) missing, the result is three chunks wide and one high.
Rect World::camera_terrain_bounds(Vec2 focus, const Rect& view) const {
    Vec2i low = chunk_of(view.pos), high = chunk_of(view.end()), here = chunk_of(focus);
    if (chunks_ready(low, high)) return view;
    if (!chunk(here)) return {};
    Vec2i from = here, to = here;  // expanded over loaded chunks
    while (from.x > low.x && chunk({from.x - 1, here.y})) --from.x;
    while (to.x < high.x && chunk({to.x + 1, here.y})) ++to.x;
    while (from.y > low.y && chunks_ready({from.x, from.y - 1}, {to.x, from.y - 1})) --from.y;
    while (to.y < high.y && chunks_ready({from.x, to.y + 1}, {to.x, to.y + 1})) ++to.y;
    return {Vec2(from * chunk_size), Vec2((to - from + 1) * chunk_size)};
}

}
