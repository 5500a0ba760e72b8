/*
 * Decides where bodies can stand, how they slide along obstacles, and where they are put when
 * their place is blocked. The movement queries combine the tiles with rifts, houses, foundations
 * and crater water, and ground without a chunk counts as rock. The searches for a free place build
 * on each other: random tries come first, then `nearest_walkable`, and the spawn point is found
 * once and kept until its ground is blocked.
 */
#include "game/land/straight_path.hpp"
#include "game/world/world.hpp"

// Answers what bodies ask about the ground. Houses and foundations take precedence over the tiles below them.
namespace qf {

Tile World::tile_at(Vec2 at) const {
    Vec2i tile = tile_of(at);
    const Chunk* here = chunk(chunk_of_tile(tile));
    return here ? here->ground[index_in_chunk(tile)] : Tile::rock;
}

// The order matters: plain tiles are settled at once, a rift beats a house, and a house beats the
// foundation around it. Crater water comes last and replaces the tile's own answer; a negative
// depth means that there is none.
bool World::carries(Vec2 at, bool swims) const {
    Vec2i tile = tile_of(at);
    const Chunk* here = chunk(chunk_of_tile(tile));
    if (here && here->is_plain(local_tile(tile))) return walkable_tile(here->ground[index_in_chunk(tile)]);
    if (here && std::ranges::any_of(here->rifts, [at](const Rect& rift) { return rift.contains(at); }))
        return false;
    if (const HousePlan* house = house_at(at)) return house->has_floor(at);
    if (on_foundation(at)) return false;
    const int depth = crater_water_depth_mm(at);
    return depth >= 0 ? swims || depth <= crater_water::shallow_mm : walkable_tile(tile_at(at));
}

int World::crater_water_depth_mm(Vec2 at) const {
    const Chunk* here = chunk(chunk_of(at));
    return here ? here->crater_depth_mm(index_in_chunk(tile_of(at))) : -1;
}

bool World::has_rocky_footing(Vec2 at) const {
    Tile footing = tile_at(at);
    if (footing != Tile::grass) return is_floor(footing);
    Vec2i tile = tile_of(at);
    // The chunk exists here: without one, `tile_at` would have returned rock, not grass.
    const Chunk* here = chunk(chunk_of_tile(tile));
    for (Vec2i step : {Vec2i{1, 0}, Vec2i{-1, 0}, Vec2i{0, 1}, Vec2i{0, -1}})
        if (here->generated(local_tile(tile) + step) == Tile::rock) return true;
    return false;
}

bool World::air_path_clear(Vec2 from, Vec2 to) const {
    return all_along(from, to, [&](Vec2 at) {
        if (const HousePlan* house = house_at(at)) return house->has_floor(at);
        return !blocks_air(tile_at(at)) && !on_foundation(at);
    });
}

// Near a house, a foundation or a rift, every point is checked; elsewhere only tiles are, so a body glides
// along their edges. A body in deep water can always keep swimming, because a meteor may have flooded its
// place.
Vec2 World::slide_walkable(Vec2 origin, Vec2 target, bool can_swim) const {
    const bool swims = can_swim || is_crater_swimming(origin);
    if (near_house(origin) || on_foundation(target) || rift_path_blocked(origin, target)) {
        // The full step is tried first, then its x part alone, then its y part. The path is
        // checked as well as the end, since a long step could land on firm ground beyond a rift.
        for (Vec2 reached : {target, Vec2(target.x, origin.y), Vec2(origin.x, target.y)})
            if (carries(reached, swims) && !rift_path_blocked(origin, reached)) return reached;
        return origin;
    }
    auto open = [&](Vec2 at) {
        const int depth = crater_water_depth_mm(at);
        if (depth >= 0) return swims || depth <= crater_water::shallow_mm;
        return walkable_tile(tile_at(at)) && !on_foundation(at);
    };
    if (open(target)) return target;
    Vec2i from = tile_of(origin), to = tile_of(target);
    // If the step stays in its row of tiles, this point lies in the target's tile, which is
    // already known to be closed. The same holds for columns below.
    if (from.y != to.y && open({target.x, origin.y})) return {target.x, origin.y};
    if (from.x != to.x && open({origin.x, target.y})) return {origin.x, target.y};
    return origin;
}

// Returns the centre itself when all tries fail, even if it is blocked, so callers must check the
// result.
Vec2 World::random_walkable_in_ring(Vec2 center, float nearest, float farthest, Rng& rng,
                                    bool stay_in_guarded_area) const {
    for (int tries = 0; tries < 200; ++tries) {
        Vec2 direction = direction_at(rng.range(0.0f, tau));
        Vec2 at = center + direction * rng.range(nearest, farthest);
        if (is_walkable(at) && !(stay_in_guarded_area && guarded_path_blocked(center, at))) return at;
    }
    return center;
}

// The nearest walkable tile, searched in growing squares over everything that is loaded.
std::optional<Vec2> World::nearest_walkable(Vec2 at) const {
    Vec2i middle = tile_of(at);
    // Visits only the rim of each square, since the inside was searched before. For a `far` of 2,
    // the rows -2 and 2 are walked in full, and the rows between them only at x = -2 and x = 2.
    for (int far = 0; far < 3 * chunk_side; ++far)
        for (int y = -far; y <= far; ++y)
            for (int x = -far; x <= far; x += std::abs(y) == far ? 1 : 2 * far)
                if (Vec2 center = tile_center(middle + Vec2i{x, y}); is_walkable(center)) return center;
    return std::nullopt;
}

Vec2 World::ground_beside(Vec2 hunter, float nearest, float farthest, Rng& rng) const {
    const Vec2 found = random_walkable_in_ring(hunter, nearest, farthest, rng, true);
    return is_walkable(found) ? found : nearest_walkable(hunter).value_or(spawn_point());
}

// Chosen by the seed, since scenery keeps its distance from this point and must be the same for all peers.
// The ground there may have become blocked since then.
Vec2 World::spawn_point() const {
    // Found at the first call and then kept. The next line replaces it only once its chunk is
    // ready and the place turns out to be blocked.
    if (!spawn_) spawn_ = spawn_around(is_ready_at({0, 0}) ? Vec2(0, 0) : boot_position_);
    if (is_ready_at(*spawn_) && !is_walkable(*spawn_)) spawn_ = nearest_walkable(*spawn_).value_or(*spawn_);
    return *spawn_;
}

// Starts a new generator from the seed at each call, so the same ground gives the same place
// however often it is called.
Vec2 World::spawn_around(Vec2 anchor) const {
    Rng rng(seed_);
    const Vec2 found = is_walkable(anchor) ? anchor : random_walkable_in_ring(anchor, 0, 40 * tile_size, rng);
    return is_walkable(found) ? found : nearest_walkable(anchor).value_or(anchor);
}

// Differs from `spawn_point` in a hunt that was continued far away.
std::optional<Vec2> World::start() const {
    if (!chunks_ready({-1, -1}, {0, 0})) return std::nullopt;
    return spawn_around({0, 0});
}

// Tries the place, the centre of its tile, the rims of growing squares up to eight tiles away, the
// bridge, and at last the spawn point.
Vec2 World::resume_point(Vec2 at) const {
    if (is_walkable(at)) return at;
    Vec2 center = tile_center(tile_of(at));
    if (is_walkable(center)) return center;
    for (int far = 1; far <= 8; ++far)
        for (int off = -far; off <= far; ++off)
            for (Vec2i step : {Vec2i{off, -far}, Vec2i{off, far}, Vec2i{-far, off}, Vec2i{far, off}})
                if (Vec2 near = center + tile_corner(step); is_walkable(near)) return near;

    constexpr float bridge_row = 560;  // hunters who fell off the keep's bridge are put back onto it
    bool under_bridge =
        Rect{{1760, 128}, {288, 784}}.contains(at) && biome_for_chunk({1, 0}) == Biome::vesper_marches;
    if (Vec2 deck{center.x, bridge_row}; under_bridge && is_walkable(deck)) return deck;
    return spawn_point();
}

Biome World::biome_for_chunk(Vec2i key) const {
    const Chunk* found = chunk(key);
    return found ? found->biome : biomes::default_biome;
}

std::string_view World::regional_legend_at(Vec2i key) const {
    const Chunk* found = chunk(key);
    return found ? std::string_view(found->regional_legend) : "";
}

// The returned function holds copies of all it needs, so it describes the ground as it was at this
// call and doesn't follow later changes.
std::function<bool(Vec2)> World::meteor_fire_paintable(Vec2 at, float radius) const {
    Vec2i low = tile_of(at - radius), high = tile_of(at + radius);
    TileRect box{low.x, low.y, high.x - low.x + 1, high.y - low.y + 1};
    std::vector<bool> paintable;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x)
            paintable.push_back(walkable_tile(tile_at(tile_center({x, y}))) &&
                                crater_water_depth_mm(tile_center({x, y})) < visible_mm);

    Rect bounds = Rect{at, {0, 0}}.grown(radius + 4);
    std::vector<Rect> foundations;  // and rifts: fire covers neither
    std::vector<HousePlan> houses;
    for (const SpellRift& rift : rifts_.rows) foundations.push_back(spell_rift::bounds(rift));
    // Goes through all chunks, because a house or foundation near the crater may belong to a
    // neighbouring one. Ruined houses are left out, so the tiles below them decide.
    for (const auto& chunk : chunks()) {
        for (const Rect& foundation : chunk->foundations)
            if (foundation.overlaps(bounds)) foundations.push_back(foundation);
        for (const HousePlan& house : chunk->houses)
            if (!is_ruined(house) && (house.bounds.overlaps(bounds) || house.porch.overlaps(bounds)))
                houses.push_back(house);
    }
    return [=](Vec2 point) {
        for (const HousePlan& house : houses)
            if (house.contains(point)) return house.has_floor(point);
        for (const Rect& foundation : foundations)
            if (foundation.contains(point)) return false;
        Vec2i tile = tile_of(point);
        if (!box.contains(tile)) return false;
        // The tiles were added row by row, so in a box 5 tiles wide, the third tile of the second
        // row has the index 1 * 5 + 2 = 7.
        return bool(paintable[static_cast<std::size_t>((tile.y - box.y) * box.width + tile.x - box.x)]);
    };
}

}
