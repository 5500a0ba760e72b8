#include "game/content/hunt_biomes.hpp"
#include "game/land/minimap_block.hpp"
#include "game/world/surfaces.hpp"
#include "game/world/world.hpp"

// Lasting changes that hunters make to the world. The generated land stays unchanged in `Chunk::tiles`: the
// changes are applied again from the marks whenever a chunk is loaded.
namespace qf {

// Visits the tiles of a rectangle in the world that belong to a chunk.
static void for_each_tile_of(const Chunk& chunk, const TileRect& tiles, auto&& visit) {
    const Vec2i first = first_tile(chunk.key);
    for (int y = std::max(tiles.y, first.y); y < std::min(tiles.bottom(), first.y + chunk_side); ++y)
        for (int x = std::max(tiles.x, first.x); x < std::min(tiles.right(), first.x + chunk_side); ++x)
            visit(index_in_chunk({x, y}));
}

void World::restore(const SeedMarks& marks) {
    for (const auto& [x, y] : marks.trampled) trampled_.add({x, y});
    for (const auto& [x, y, radius] : marks.meteor_craters)
        craters_.add({Vec2(x, y), static_cast<float>(radius)});
    ruined_ = marks.shelter_ruins;
    index_houses();
    for (const auto& chunk : chunks()) {
        refresh_ground(*chunk);
        settle_water_in(ground_of(chunk->key));
    }
    if (!marks.spell_rifts.empty()) replace_rifts(marks.spell_rifts);
}

// --- for guests ---

static std::vector<ChangedLand::Cell> cells_of(const auto& places) {
    std::vector<ChangedLand::Cell> cells;
    for (const Vec2i place : places) cells.push_back({place.x, place.y});
    return cells;
}

ChangedLand World::changed_land() const {
    ChangedLand land{.craters = {craters_.all().begin(), craters_.all().end()},
                     .trampled = cells_of(trampled_.all()),
                     .lifted_rocks = cells_of(lifted_rocks_.all())};
    for (const auto& [house, work] : ruined_)
        land.ruins.push_back({{house.x, house.y}, static_cast<int>(work)});
    return land;
}

void World::follow(const ChangedLand& host) {
    constexpr double almost_whole = rebuild_s - 1;
    const ChangedLand here = changed_land();
    if (here == host) return;
    for (const CraterDisk& crater : host.craters) apply_meteor_impact(crater);
    for (const auto& [x, y] : host.trampled) sync_trampled({{Vec2i(x, y)}});
    for (const auto& [x, y] : host.lifted_rocks)
        if (!lifted_rocks_.contains({x, y})) lift_terrain_rock(surface_center({x, y}));
    for (const auto& [house, work] : host.ruins)
        apply_house_ruin({house[0], house[1]}, std::min<double>(work, almost_whole));
    for (const auto& [house, work] : here.ruins)
        if (std::ranges::find(host.ruins, house, &ChangedLand::Ruin::house) == host.ruins.end())
            restore_house({house[0], house[1]});
}

// --- craters ---

bool World::apply_meteor_impact(const CraterDisk& crater) {
    const std::optional<MeteorCraters::Change> change = craters_.add(crater);
    if (!change) return false;
    std::vector<TileRect> areas{crater_water::tile_bounds(crater)};
    if (change->lost) areas.push_back(crater_water::tile_bounds(*change->lost));
    for (const TileRect& area : areas)
        for_each_chunk_in(pixels_of(area), [this](Vec2i key) {
            if (Chunk* chunk = grid_.find(key)) refresh_ground(*chunk);
        });
    settle_water(areas);
    for (const TileRect& area : areas) {
        ground_changed.emit(pixels_of(area));
        growth_changed.emit(pixels_of(area));
    }
    return true;
}

// Only natural rock breaks open. Roads and buildings stay as they are.
void World::open_rock(Chunk& chunk) const {
    const Rect area = ground_of(chunk.key);
    for (const CraterDisk& crater : craters_.all()) {
        const Rect core = meteor_crater::core(crater);
        if (!core.overlaps(area) || !can_fracture(chunk)) continue;
        const Vec2i low = glm::max(tile_of(core.pos), first_tile(chunk.key)),
                    high = glm::min(tile_of(core.end()), first_tile(chunk.key) + chunk_side - 1);
        for (int y = low.y; y <= high.y; ++y)
            for (int x = low.x; x <= high.x; ++x) {
                Tile& tile = chunk.ground[index_in_chunk({x, y})];
                const Vec2 middle = tile_center({x, y});
                if (tile != Tile::rock || !meteor_crater::opens_rock(crater, middle)) continue;
                if (std::ranges::any_of(chunk.foundations,
                                        [&](const Rect& built) { return built.contains(middle); }))
                    continue;
                tile = Tile::grass;
            }
    }
}

void World::paint_map(Chunk& chunk) const {
    Tiles seen = chunk.tiles;
    for (std::size_t i = 0; i < seen.size(); ++i)
        if (chunk.shows_water(i)) seen[i] = Tile::water;
    chunk.map_block = map_block(seen, chunk.biome);
    for (std::size_t i = 0; i < seen.size(); ++i)
        if (seen[i] == Tile::rock && chunk.ground[i] != Tile::rock) chunk.map_block[i] = broken_rock_on_map;
}

// --- water in craters ---

BasinCell World::basin_cell(Vec2i tile) const {
    constexpr BasinCell blocked{.blocked = true};
    const Chunk* here = chunk(chunk_of_tile(tile));
    if (!here || !can_fracture(*here)) return blocked;
    const std::size_t index = index_in_chunk(tile);
    const Tile kind = here->ground[index];
    if (kind != Tile::water && kind != Tile::grass && kind != Tile::forest) return blocked;
    // Lava is too thick to flow.
    if (kind == Tile::water && biomes::profile(here->biome).has_lava()) return blocked;
    const Vec2 middle = tile_center(tile);
    if (on_foundation(middle) || house_at(middle)) return blocked;
    if (!here->crater_water.empty() && here->crater_water[index].is_changed())
        return {here->crater_water[index].bed, here->crater_water[index].water};
    return kind == Tile::water ? BasinCell{-lake_mm, lake_mm} : BasinCell{};
}

// Computes the water in these areas, and in all craters connected to them, as if the craters had just been
// made one after the other. So the same craters on the same land always hold the same water.
void World::settle_water(const std::vector<TileRect>& areas) {
    const std::span<const CraterDisk> craters = craters_.all();
    std::vector<TileRect> reached = areas;
    std::vector<bool> taken(craters.size());
    for (bool grows = true; grows;) {
        grows = false;
        for (std::size_t i = 0; i < craters.size(); ++i) {
            const TileRect tiles = crater_water::tile_bounds(craters[i]);
            const auto meets = [&](const TileRect& other) { return other.overlaps(tiles); };
            if (taken[i] || std::ranges::none_of(reached, meets)) continue;
            taken[i] = grows = true;
            reached.push_back(tiles);
        }
    }

    std::vector<Chunk*> touched;
    bool lake = false;
    for (const TileRect& tiles : reached)
        for_each_chunk_in(pixels_of(tiles), [&](Vec2i key) {
            Chunk* chunk = grid_.find(key);
            if (!chunk || !can_fracture(*chunk)) return;
            for_each_tile_of(*chunk, tiles, [&](std::size_t index) {
                lake |= chunk->ground[index] == Tile::water;
                if (!chunk->crater_water.empty()) chunk->crater_water[index] = {};
            });
            if (std::ranges::find(touched, chunk) == touched.end()) touched.push_back(chunk);
        });
    for (std::size_t i = 0; lake && i < craters.size(); ++i)  // without a lake, they stay dry
        if (taken[i]) dig_and_flood(craters[i]);
    for (Chunk* chunk : touched) {
        if (std::ranges::none_of(chunk->crater_water, &CraterCell::is_changed)) chunk->crater_water.clear();
        paint_map(*chunk);
    }
    for (std::size_t i = areas.size(); lake && i < reached.size(); ++i)
        ground_changed.emit(pixels_of(reached[i]));
}

void World::settle_water_in(const Rect& area) {
    const Vec2i first = tile_of(area.pos), size = Vec2i(glm::ceil(area.end() / tile_px)) - first;
    const TileRect tiles{first.x, first.y, size.x, size.y};
    if (std::ranges::any_of(craters_.all(), [&](const CraterDisk& crater) {
            return crater_water::tile_bounds(crater).overlaps(tiles);
        }))
        settle_water({tiles});
}

void World::dig_and_flood(const CraterDisk& crater) {
    const TileRect tiles = crater_water::tile_bounds(crater);
    std::vector<BasinCell> before;
    for (int y = tiles.y; y < tiles.bottom(); ++y)
        for (int x = tiles.x; x < tiles.right(); ++x) before.push_back(basin_cell({x, y}));
    CraterWater basin({tiles.width, tiles.height}, before);
    const int radius = std::max(1, static_cast<int>(std::ceil(crater.radius / tile_size)));
    basin.dig(Vec2i(tiles.width, tiles.height) / 2, radius, crater_water::excavation_mm(crater.radius));
    basin.settle(crater_water::sweeps);
    for (std::size_t i = 0; i < before.size(); ++i) {
        const BasinCell& cell = basin.cells()[i];
        if (cell == before[i]) continue;
        const Vec2i tile(tiles.x + static_cast<int>(i) % tiles.width,
                         tiles.y + static_cast<int>(i) / tiles.width);
        Chunk& here = *grid_.find(chunk_of_tile(tile));
        if (here.crater_water.empty()) here.crater_water.resize(chunk_area);
        here.crater_water[index_in_chunk(tile)] = {cell.bed, cell.water};
    }
}

// --- plants and loose rocks ---

void World::sync_trampled(std::span<const Vec2i> tiles) {
    auto changed = [this](Vec2i tile) { growth_changed.emit(pixels_of({tile.x, tile.y, 1, 1})); };
    for (Vec2i tile : tiles) {
        if (trampled_.contains(tile)) continue;
        const std::optional<Vec2i> grows_again = trampled_.add(tile);
        if (grows_again) changed(*grows_again);
        changed(tile);
    }
}

void World::lift_terrain_rock(Vec2 at) {
    lifted_rocks_.add(surface_cell_at(at));
    growth_changed.emit(Rect{at, {0, 0}}.grown(surface_cell));
}

// Returns the centre of each square of 8 pixels with a loose rock, row by row. Some are outside the disk.
std::vector<Vec2> World::terrain_rocks(Vec2 at, float radius) const {
    constexpr float farthest = 96;
    const float reach = glm::clamp(radius, 0.0f, farthest) + surface_cell;
    const Vec2i low = surface_cell_at(at - reach), high = surface_cell_at(at + reach);
    std::vector<Vec2> rocks;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const Vec2 middle = surface_center({x, y});
            const Prop* prop = prop_on(tile_of(middle));
            if (prop && prop->loose && surface_cell_at(prop->foot) == GridKey(x, y) && stands(*prop))
                rocks.push_back(middle);
        }
    return rocks;
}

const Prop* World::prop_on(Vec2i tile) const {
    const Chunk* here = chunk(chunk_of_tile(tile));
    const int which = here ? here->props_on[index_in_chunk(tile)] : 0;
    return which > 0 ? &here->dressing.props[static_cast<std::size_t>(which - 1)] : nullptr;
}

// Only natural rock and ruins survive a meteor.
bool World::stands(const Prop& prop) const {
    const bool is_rock = prop.kind == PropKind::rock || prop.kind == PropKind::ruin;
    if ((!is_rock || prop.loose) && craters_.disturbed(prop.foot)) return false;
    if (!is_fragile(prop)) return true;
    return !trampled_.contains(tile_of(prop.foot)) &&
           !(prop.loose && lifted_rocks_.contains(surface_cell_at(prop.foot)));
}

}
