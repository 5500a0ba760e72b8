#include "game/world/minimap_block.hpp"
#include "game/world/proto_world.hpp"

// What hunters do to the world for good. The land that the generator made stays as it was (`Chunk::tiles`):
// all that changes is made again from the marks whenever a chunk comes back.
namespace qf {

void ProtoWorld::restore(const SeedMarks& marks) {
    for (const auto& [x, y] : marks.trampled) trampled_.add({x, y});
    for (const auto& [x, y, radius] : marks.meteor_craters)
        craters_.add({Vec2(x, y), static_cast<float>(radius)});
    for (const auto& chunk : chunks()) refresh_ground(*chunk);
    ruined_ = marks.shelter_ruins;
    index_houses();
}

// --- craters ---

bool ProtoWorld::apply_meteor_impact(const CraterDisk& crater) {
    const std::optional<MeteorCraters::Change> change = craters_.add(crater);
    if (!change) return false;
    if (change->lost) refresh_ground_in(change->lost->bounds());
    refresh_ground_in(crater.bounds());
    return true;
}

void ProtoWorld::refresh_ground_in(const Rect& area) {
    for (const auto& chunk : chunks()) {
        if (!ground_of(chunk->key).overlaps(area)) continue;
        chunk->map_block = map_block(chunk->tiles, chunk->biome);
        refresh_ground(*chunk);
    }
    ground_changed.emit(area);
    growth_changed.emit(area);
}

// Only living rock breaks open. What people laid or built stays as it is.
void ProtoWorld::open_rock(Chunk& chunk) const {
    const Rect area = ground_of(chunk.key);
    bool changed = false;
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
                changed = true;
            }
    }
    if (changed) chunk.map_block = map_block(chunk.ground, chunk.biome);
}

// --- what grows and lies there ---

void ProtoWorld::sync_trampled(std::span<const Vec2i> tiles) {
    auto changed = [this](Vec2i tile) { growth_changed.emit(pixels_of({tile.x, tile.y, 1, 1})); };
    for (Vec2i tile : tiles) {
        if (trampled_.contains(tile)) continue;
        const std::optional<Vec2i> grows_again = trampled_.add(tile);
        if (grows_again) changed(*grows_again);
        changed(tile);
    }
}

void ProtoWorld::lift_terrain_rock(Vec2 at) {
    lifted_rocks_.add(house_cell(at));
    growth_changed.emit(Rect{at, {0, 0}}.grown(8));
}

// In squares of 8 pixels, row by row. Whoever needs a disk looks again.
std::vector<Vec2> ProtoWorld::terrain_rocks(Vec2 at, float radius) const {
    constexpr float cell = 8, farthest = 96;
    const float reach = glm::clamp(radius, 0.0f, farthest) + cell;
    const Vec2i low = house_cell(at - reach), high = house_cell(at + reach);
    std::vector<Vec2> rocks;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const Vec2 middle = (Vec2(x, y) + 0.5f) * cell;
            const Prop* prop = prop_on(tile_of(middle));
            if (prop && prop->loose && house_cell(prop->foot) == Vec2i(x, y) && stands(*prop))
                rocks.push_back(middle);
        }
    return rocks;
}

const Prop* ProtoWorld::prop_on(Vec2i tile) const {
    const Chunk* here = chunk(chunk_of_tile(tile));
    const int which = here ? here->props_on[index_in_chunk(tile)] : 0;
    return which > 0 ? &here->dressing.props[static_cast<std::size_t>(which - 1)] : nullptr;
}

bool ProtoWorld::stands(const Prop& prop) const {
    if (!is_fragile(prop)) return true;
    return !trampled_.contains(tile_of(prop.foot)) && !craters_.disturbed(prop.foot) &&
           !(prop.loose && lifted_rocks_.contains(house_cell(prop.foot)));
}

}
